/*
 * Fills the parts that quest screens have in common and offers helpers for their icons and
 * buttons. `bindLayout()` has to run before `show()`, which writes to the bound nodes without
 * checking the progress bar or its text. The functions at the end keep no state and work on the
 * nodes or the quest passed to them.
 */
#include "Classes/view/popup/quests/QuestSummary.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/quests/QuestCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"

namespace game {

void QuestSummary::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_progress, m_progressTxt);
    // The layout names these nodes without brackets, so the array elements are bound one by one.
    layout.member("m_rewardIcon0", m_rewardIcons[0]).member("m_rewardIcon1", m_rewardIcons[1]).member("m_rewardIcon2", m_rewardIcons[2]);
    layout.member("m_rewardNum0", m_rewardNums[0]).member("m_rewardNum1", m_rewardNums[1]).member("m_rewardNum2", m_rewardNums[2]);
}

void QuestSummary::show(const QuestInfo& quest) {
    // A progress of 30 out of 40 gives 0.75, and 50 out of 40 gives 1 with the text "40/40". The
    // comparison also avoids a division by zero for a quest with amount 0.
    const float share = quest.progress >= quest.amount ? 1 : static_cast<float>(quest.progress) / quest.amount;
    m_progressTxt->setString(CC_CMDITOA(std::min(quest.progress, quest.amount)) + "/" + CC_CMDITOA(quest.amount));
    m_progress->setSpriteFrame(CCLoadSprite::loadResource(share == 1 ? "jindutiao_middle_lv.png" : "jindutiao_middle.png"));
    m_progress->setScaleX(share);
    // A layout may leave out the rewards. Only the first icon is checked, so a layout that has it
    // needs all three icons and numbers.
    if (m_rewardIcons[0]) showRewards(quest);
}

void QuestSummary::showRewards(const QuestInfo& quest) {
    constexpr float side = 34;
    static const std::map<int, std::string> pictures{{REWARD_WOOD, "icon_wood.png"},
                                                     {REWARD_FOOD, "icon_food.png"},
                                                     {REWARD_IRON, "icon_iron.png"},
                                                     {REWARD_STONE, "icon_silver.png"},
                                                     {REWARD_EXP, "icon_exp.png"}};
    const std::vector<Reward> rewards = rewardsOf(quest.reward);
    // Unused places are hidden, since the same screen may have shown a quest with more rewards
    // before. Rewards after the third are not shown.
    for (size_t i = 0; i < rewardPlaces; ++i) {
        m_rewardIcons[i]->setVisible(i < rewards.size());
        m_rewardNums[i]->setVisible(i < rewards.size());
        if (i >= rewards.size()) continue;
        const Reward& reward = rewards[i];
        const std::string picture = pictures.count(reward.type) ? pictures.at(reward.type) : prizes()->getPicByType(reward.type, reward.id);
        m_rewardIcons[i]->setDisplayFrame(CCLoadSprite::loadResource(picture));
        // Comes after the new picture is set, because the scale depends on that picture's size.
        CCCommonUtils::setSpriteMaxSize(m_rewardIcons[i], side, true);
        m_rewardNums[i]->setString(CC_ITOA_K(reward.amount));
    }
}

Sprite* showQuestIcon(Node* place, const std::string& picture, float side) {
    // Clears the place even if there is no new picture, so a reused cell does not keep the icon of
    // another quest.
    place->removeAllChildren();
    if (picture.empty()) return nullptr;
    Sprite* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), side, true);
    place->addChild(icon);
    return icon;
}

void styleQuestButton(Button* button, bool claims) {
    fitButtonTitle(button, claims ? lang(texts::claimQuestReward) : lang(texts::goNow));
    CCCommonUtils::setButtonSprite(button, claims ? "anniu_jiasu.png" : "anniu_bianji.png");
}

void blockQuestButton(Button* button) {
    button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("anniu_jiasu00.png"), ControlStateDisabled);
    // Nothing here enables the button again. A caller that reuses it for another quest has to do
    // so.
    button->setEnabled(false);
}

void startSpecialQuest(const QuestInfo& quest) {
    // Opening the store sends no command to the server, unlike the other two cases.
    if (quest.id == QuestInfo::goldQuest) {
        popups()->visit(GoldExchangeView::create());
        return;
    }
    // Any other id is reported as the social network task, so callers must pass special quests
    // only.
    const bool isUpdate = quest.id == QuestInfo::updateQuest;
    if (isUpdate) GameController::getInstance()->updateVersion();
    (new FSTaskCommand(isUpdate ? FSTaskCommand::Store : FSTaskCommand::SocialNetwork))->sendAndRelease();
}

}
