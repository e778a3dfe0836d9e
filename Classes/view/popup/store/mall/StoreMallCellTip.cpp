/*
 * Builds a tooltip that lists a chest's contents as a grid of tiles. StoreMallCellTip splits the
 * contents text, creates one StoreMallCellTipReward for each usable entry and stretches the
 * background to fit the lines. placeNear relies on that final background size, so it may only be
 * called after init has succeeded.
 */
#include "Classes/view/popup/store/mall/StoreMallCellTip.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
constexpr int tilesInLine = 4;
constexpr Size tileSize{113.5f, 155};
constexpr Color3 greyTint{90, 85, 81};

// Registers the tooltip in the view table with a fixed chest as its sample. The second function
// adds it to the popups first and then places it.
const ViewEntry<StoreMallCellTip> s_entry(
    "StoreMallCellTip",
    [] {
        const ToolInfo& chest = toolInfo(200502);
        return StoreMallCellTip::create(chest.para, chest.getName(), 0, TextAlign::Center);
    },
    false,
    [](Node* node) {
        auto* tip = static_cast<StoreMallCellTip*>(node);
        popups()->addPopupView(tip, false, false);
        tip->placeNear(Point(80, 620));
    });
}

StoreMallCellTip* StoreMallCellTip::create(const std::string& contents, const std::string& title, float, TextAlign) {
    return initialised(new StoreMallCellTip, contents, title);
}

bool StoreMallCellTip::init(const std::string& contents, const std::string& title) {
    if (!PopupBaseView::init() || !CCBLoadFile("StoreMallCellTip", this, this)) return false;
    setModelLayerOpacity(0);
    m_titleName->setString(title);
    int tiles = 0;
    // For example, "200;5|201" gives two tiles: item 200 with the number 5, and item 201 with 1,
    // because a missing count means one. Empty entries are skipped.
    for (const std::string& entry : CCCommonUtils::splitString(contents, "|")) {
        const std::vector<std::string> numbers = CCCommonUtils::splitString(entry, ";");
        if (numbers.empty()) continue;
        Node* tile = StoreMallCellTipReward::create(REWARD_GOODS, text::toInt(numbers[0]), numbers.size() > 1 ? text::toInt(numbers[1]) : 1,
                                                    0, false);
        if (!tile) continue;
        const int line = tiles / tilesInLine, column = tiles++ % tilesInLine;
        tile->setPosition(tileSize.width * column, -tileSize.height * line);
        m_rewardList->addChild(tile);
    }
    // The layout's background already holds one line. Four tiles add none and five add one; with
    // no tiles, -1 / 4 is rounded to 0, so the background keeps its size.
    const int moreLines = (tiles - 1) / tilesInLine;
    m_rewardBG->setContentSize(m_rewardBG->getContentSize() + Size(0, tileSize.height * moreLines));
    return true;
}

void StoreMallCellTip::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_titleName, m_rewardList, m_rewardBG); }

void StoreMallCellTip::placeNear(Point point) {
    const Size size = m_rewardBG->getContentSize();
    // The tooltip extends right and down from its position. With a height of 300, a point at y 100
    // is raised to 300, so that the lower edge lies at 0.
    setPosition(std::min(point.x, windowSize().width - size.width), std::max(point.y, size.height));
    // The model layer moves along with the tooltip, so it is shifted back by the same distance to
    // stay at the window's origin.
    setModelLayerPosition(Point() - getPosition());
}

// The tile for one thing in the chest

StoreMallCellTipReward* StoreMallCellTipReward::create(int type, int id, int count, int, bool grey) {
    return initialised(new StoreMallCellTipReward, type, id, count, grey);
}

bool StoreMallCellTipReward::init(int type, int id, int count, bool grey) {
    Node* layout = Node::init() ? CCBLoadFile("StoreMallCellRewardTip", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    RewardController* rewards = prizes();
    // The picture is kept in a variable because the grey tint is applied to the sprite itself, not
    // to the node that holds it.
    Node* picture =
        CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(rewards->getPicByType(type, id), true, CCLoadSpriteType_GOODS), 84);
    m_picNode->addChild(picture);
    m_nameText->setString(rewards->getNameByType(type, id));
    m_numText->setString(CC_CMDITOA(count));
    if (grey)
        for (Node* part : std::initializer_list<Node*>{picture, m_nameText, m_numText}) part->setColor(greyTint);
    return true;
}

void StoreMallCellTipReward::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameText, m_numText); }

}
