/*
 * Builds the rows of the repay event's reward table. A row looks up its tier in the controller,
 * takes its height from the number of rewards, and places one item for each reward in a grid that
 * fills from the top left. An item prepares its texts and icon once, on creation; a touch on its
 * background then posts the texts and the position as an array, which RepayView shows as a bubble.
 * Rows are reused, so setData has to replace the content of an earlier tier.
 */
#include "Classes/view/popup/events/repay/RepayCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/model/store/ToolInfo.h"

namespace game {

namespace {
constexpr int perLine = 6;
constexpr float pitch = 100, titleRoom = 50, iconSide = 75;

// Returns null for a tier outside the list, so that heightOf gives 0 and setData leaves the row
// without rewards.
const RepayRewardStruct* tierAt(int tier) {
    const auto& tiers = repay()->rewardTiers;
    return tier >= 0 && tier < static_cast<int>(tiers.size()) ? &tiers[tier] : nullptr;
}
}

RepayItemCell* RepayItemCell::create(const std::string& value, int type, int num) {
    return initialised(new RepayItemCell, value, type, num);
}

bool RepayItemCell::init(const std::string& value, int type, int num) {
    const Node* layout = Node::init() ? CCBLoadFile("RepayItemCell", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_lblNum->setString(CC_CMDITOA(num));
    if (type == REWARD_GOODS) {
        const ToolInfo& item = toolInfo(text::toInt(value));
        m_name = item.getName();
        m_description = lang(item.description);
        CCCommonUtils::createGoodsIcon(text::toInt(value), m_nodeIcon, Size(iconSide, iconSide));
    } else if (type != REWARD_EQUIP && !value.empty()) {
        showResource(text::toInt(value));
    }
    return true;
}

void RepayItemCell::showResource(int type) {
    m_name = CCCommonUtils::getResourceNameByType(type);
    const std::string icon = CCCommonUtils::getResourceIconByType(type);
    // Without a picture the slot stays empty, but a touch still posts the name set above.
    if (!CCLoadSprite::getSF(icon)) return;
    m_nodeIcon->addChild(CCCommonUtils::setSpriteMaxSize(
        CCLoadSprite::createSprite(CCCommonUtils::getToolBgByColor(type == REWARD_GOLD ? 2 : 0)), iconSide, true));
    m_nodeIcon->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(icon), 60, true));
}

void RepayItemCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nodeIcon, m_lblNum, m_sprBG); }

void RepayItemCell::onEnter() {
    Node::onEnter();
    // RepayView listens with priority 1, ahead of this 2, so it hides the old bubble before an
    // item posts a new one.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, true);
}

void RepayItemCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

bool RepayItemCell::ccTouchBegan(Touch* touch) {
    if (!isTouchOnShown(m_sprBG, touch)) return false;
    const Point place = m_sprBG->getParent()->convertToWorldSpace(m_sprBG->getPosition());
    Array* bubble = Array::create();
    // RepayView reads the array by index: name, description, then x and y in world coordinates,
    // cut to whole numbers.
    for (const std::string& line : {m_name, m_description}) bubble->addObject(String::create(line));
    for (const float number : {place.x, place.y}) bubble->addObject(Integer::create(static_cast<int>(number)));
    post("msg.repay.view.show.des", bubble);
    return true;
}

RepayCell* RepayCell::create(int tier, Node*) {
    auto* cell = initialised(new RepayCell);
    if (!CCBLoadFile("RepayCell", cell, cell)) return nullptr;
    cell->setData(tier);
    return cell;
}

float RepayCell::heightOf(int tier) {
    if (!tierAt(tier)) return 0;
    // Rounds up to whole lines: 8 rewards give (8 + 5) / 6 = 2 lines, so the row is 2 * 100 + 50 =
    // 250 high.
    const std::size_t lines = (tierAt(tier)->rewards.size() + perLine - 1) / perLine;
    return static_cast<float>(lines) * pitch + titleRoom;
}

void RepayCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_sprBG, m_lblTitle, m_nodeReward); }

void RepayCell::setData(int tier) {
    m_nodeReward->removeAllChildren();
    const RepayRewardStruct* shown = tierAt(tier);
    if (!shown) return;
    const float width = windowSize().width, height = heightOf(tier), top = height - titleRoom;
    setContentSize(Size(width, height));
    m_sprBG->setPreferredSize(Size(width - 20, height - 5));
    m_lblTitle->setPositionY(m_nodeReward->getPositionY() + top);
    const std::string title = lang(texts::rewardTier, CC_ITOA(tier), CC_CMDITOA(shown->point));
    m_lblTitle->setString(title.empty() ? "reward " + CC_ITOA(tier) : title);
    int count = 0;
    for (const RepayRewardStruct1& reward : shown->rewards) {
        Node* item = RepayItemCell::create(reward.value, reward.type, reward.num);
        if (!item) continue;
        const int column = count % perLine, line = count / perLine;
        // For a row with 8 rewards, top is 200: the first item is at (0, 100) and the eighth, with
        // count 7, at (100, 0).
        item->setPosition(pitch * static_cast<float>(column), top - pitch * static_cast<float>(line + 1));
        m_nodeReward->addChild(item);
        // Counts only the items that were created, so a failed one leaves no gap in the grid.
        ++count;
    }
}

}
