/*
 * Shows one reward as a framed picture with its name and amount. init turns the entry into a
 * Reward, whose type decides the frame, the picture and whether an amount is shown. setLoss can
 * then turn the finished cell into a loss, so it has to follow init.
 */
#include "Classes/view/popup/mail/reports/content/MailItemIconCell.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

namespace {
constexpr float iconSide = 109, nameSize = 18;
/// The maximum size of a reward's name. A long name fits in two lines of small text.
constexpr Size nameRoom{132, 36};

/// Returns the reward's quality, which determines the frame; below 0 if there is none.
int qualityOf(const Reward& reward) {
    constexpr int golden = 5;
    // Goods carry their own quality. Other types up to REWARD_GOLD count as golden, and the rest
    // return -1, for which init adds no frame.
    if (reward.type == REWARD_GOODS) return toolInfo(reward.id).color;
    return reward.type <= REWARD_GOLD ? golden : -1;
}

std::string pictureOf(const Reward& reward) {
    switch (reward.type) {
        case REWARD_WOOD: return "item_030.png";
        case REWARD_FOOD: return "item_037.png";
        case REWARD_IRON: return "item_034.png";
        case REWARD_STONE: return "item_032.png";
        case REWARD_GOLD: return "item_040.png";
        default: return prizes()->getPicByType(reward.type, reward.id);
    }
}
}

bool MailItemIconCell::init(const Dictionary* entry) {
    if (!load("MailItemCell")) return false;
    const Reward reward = rewardOfEntry(entry);
    // This relies on the order of the reward types. A type outside the range gets no picture and
    // an amount of 0.
    const bool isKnown = reward.type >= REWARD_WOOD && reward.type <= REWARD_GOODS;
    // The frame is added before the picture, so that the picture is drawn on top of it.
    if (isKnown && qualityOf(reward) >= 0) addPicture(m_picNode, CCCommonUtils::getToolBgByColor(qualityOf(reward)), iconSide);
    if (isKnown) addPicture(m_picNode, pictureOf(reward), iconSide);
    m_nameLabel->setFittingString(prizes()->getNameByType(reward.type, reward.id), nameSize, nameRoom);
    m_numLabel->setString(CC_ITOA_K(isKnown ? reward.amount : 0));
    return true;
}

void MailItemIconCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_numLabel, m_lossPlate); }

void MailItemIconCell::setLoss() {
    // An amount of 0 is no loss and stays unmarked. Otherwise "120" becomes "-120" in red. Call
    // this only once per cell, because each call adds another minus sign.
    if (m_numLabel->getString() == "0") return;
    m_numLabel->setString("-" + m_numLabel->getString());
    m_numLabel->setColor(RED);
    m_lossPlate->setVisible(true);
}

}
