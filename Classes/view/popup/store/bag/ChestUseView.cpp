/*
 * Shows what a chest contained, taken from the server's answer. init reads the rewards, merges
 * equal ones through addReward, and then adds a table that gets its rows from m_rewards. The
 * buttons, a tap beside the dialog and the tutorial's timer all end in dismiss, which closes the
 * dialog and tells the tutorial to go on. Leaving the screen also posts a message that makes the
 * open bag refresh.
 */
#include "Classes/view/popup/store/bag/ChestUseView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
constexpr float iconSize = 50;

// Builds the same nesting that init reads: three items, 3 of each, and one reward of type 1. An
// item's value is a row with id and number, while the other reward has a plain amount, 12000.
ChestUseView* sample() {
    Array* rewards = Array::create();
    for (int itemId : {200301, 200203, 200351})
        rewards->addObject(rowOf({{"type", +REWARD_GOODS}, {"value", rowOf({{"itemId", itemId}, {"num", 3}})}}));
    rewards->addObject(rowOf({{"type", 1}, {"value", 12000}}));
    return ChestUseView::create(rowOf({{"itemEffectObj", rowOf({{"reward", rewards}})}}));
}
const ViewEntry<ChestUseView> s_entry("ChestUseView", sample, true);
}

ChestUseView* ChestUseView::create(Dictionary* result) { return initialised(new ChestUseView, result); }

bool ChestUseView::init(Dictionary* result) {
    if (!initWithLayout("Getgift")) return false;
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    onTapBeside(m_touchNode, [this] { dismiss(); });
    m_titleTTF->setString(lang(texts::congratulations));
    m_buttonname->setString(lang(texts::claimNow));

    // The answer may lack this entry, in which case the effect must not be read and rewardsOf gets
    // null.
    const Dictionary* effect = result->dictForKey("itemEffectObj");
    for (const Reward& reward : rewardsOf(effect ? effect->arrayForKey("reward") : nullptr)) addReward(reward);
    // Comes after the rewards are collected, since the number of rows is the size of m_rewards.
    TableView* list = addTable(m_listNode, this);
    list->setPositionX(17);
    return true;
}

void ChestUseView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_listNode, m_titleTTF, m_buttonname);
    // Claiming and closing do the same thing, because this dialog only reports the rewards and
    // sends no request.
    layout.selector("onGetCallback", this, &ChestUseView::onGetCallback);
    layout.selector("onCloseClick", this, &ChestUseView::onGetCallback);
}

void ChestUseView::onExit() {
    PopupBaseView::onExit();
    // Posted here and not in dismiss, so that it is sent whichever way the dialog leaves the
    // screen.
    post("msg_refreash_tool_data");
}

/// Adds up rewards of the same kind, so that each kind has only one row.
void ChestUseView::addReward(const Reward& reward) {
    // Both type and id have to match. Two rewards of the same item with amounts 3 and 5 become one
    // row with 8, at the place of the first.
    const auto same = std::find_if(m_rewards.begin(), m_rewards.end(),
                                   [&](const Reward& each) { return each.type == reward.type && each.id == reward.id; });
    if (same == m_rewards.end())
        m_rewards.push_back(reward);
    else
        same->amount += reward.amount;
}

Node* ChestUseView::getGuideNode() {
    // The check keeps further calls from scheduling again while the timer is pending.
    if (!isScheduled(&ChestUseView::dismiss)) scheduleOnce(&ChestUseView::dismiss, 1);
    return nullptr;
}

void ChestUseView::onGetCallback(Object*, ControlEvent) { dismiss(); }

// The unused parameter lets the same method serve as a timer callback and as a direct call.
void ChestUseView::dismiss(float) {
    closeSelf();
    post("guide_index_change", String::create("GD_reward"));
}

TableViewCell* ChestUseView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<ChestUseViewCell*>(table->dequeueCell());
    if (!cell) cell = ChestUseViewCell::create();
    const Reward& reward = m_rewards[index];
    // The cell is null if its creation failed, and null is then returned to the table.
    if (cell) cell->setData(reward.id, prizes()->getNameByType(reward.type, reward.id), reward.amount, reward.type);
    return cell;
}

// The row for one reward

ChestUseViewCell* ChestUseViewCell::create() { return initialised(new ChestUseViewCell); }

bool ChestUseViewCell::init() { return TableViewCell::init() && CCBLoadFile("ChestUseViewCell", this, this); }

void ChestUseViewCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nodeChest, m_labCount, m_labDes); }

void ChestUseViewCell::setData(int itemId, const std::string& name, std::int64_t count, int type) {
    m_labDes->setString(name);
    m_labCount->setString(" +" + CC_CMDITOA(count));
    // A reused row still has the pictures of its previous reward.
    m_nodeChest->removeAllChildren();
    const auto add = [this](const std::string& picture) {
        m_nodeChest->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture, true, CCLoadSpriteType_GOODS), iconSize));
    };
    // Rewards other than items have a single picture, chosen by type, and their id is not looked
    // up.
    if (type != REWARD_GOODS) return add(prizes()->getPicByType(type));
    // The background is added first so that the item's picture is drawn over it.
    add(CCCommonUtils::getToolBgByColor(toolInfo(itemId).color));
    add(toolInfo(itemId).picture());
}

}
