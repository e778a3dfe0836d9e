/*
 * Shows an item with its owned count, its price if the shop sells it, and a row for each thing it
 * may contain. ToolCell::setData looks up the shop entry and rebuilds the reward rows, while
 * showCount alone follows later changes of the count. The buttons use one piece of the item or,
 * after a confirmation, buy one through the entry that setData chose.
 */
#include "Classes/view/popup/store/mall/ToolCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/bag/itemActions.h"

namespace game {

namespace {
constexpr float rewardHeight = 70;
}

ToolCell* ToolCell::create(int itemId) { return initialised(new ToolCell, itemId); }

bool ToolCell::init(int itemId) {
    Node* layout = TableViewCell::init() ? CCBLoadFile("ToolCell", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    CCCommonUtils::setButtonTitle(m_useBtn, lang(texts::useItem));
    // Needs the nodes that the layout has just bound.
    setData(itemId);
    return true;
}

void ToolCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_rewardNode, m_priceNode, m_useBtn, m_nameLabel, m_desLabel, m_numLabel, m_priceLabel);
    // The layout may name the use button's action in either way; both lead to the same handler.
    for (const char* name : {"onClickUseBtn", "onClickStoreUseBtn"}) layout.selector(name, this, &ToolCell::onClickUseBtn);
    layout.selector("onClickBuyBtn", this, &ToolCell::onClickBuyBtn);
}

void ToolCell::onEnter() {
    TableViewCell::onEnter();
    // Using or buying changes the count, so the label and the use button are brought up to date by
    // this message rather than by the click handlers.
    news()->addObserver(this, &ToolCell::showCount, "msg.tool.change");
}

void ToolCell::onExit() {
    news()->removeAllObservers(this);
    TableViewCell::onExit();
}

// Also serves reused rows, so the old icon and reward rows are removed before new ones are added.
void ToolCell::setData(int itemId) {
    std::vector<int> entries, amounts;
    std::vector<float> prices;
    ShopItemController::getInstance()->getShopItemListByItemId(itemId, entries, amounts, prices);
    m_itemId = itemId;
    // The first entry found is the one that is priced and bought. With none, the id is 0 and the
    // price node is hidden.
    m_entryId = entries.empty() ? 0 : entries.front();
    m_picNode->removeAllChildren();
    CCCommonUtils::createGoodsIcon(itemId, m_picNode, Size(100, 100), nullptr, m_nameLabel, m_desLabel);
    m_priceNode->setVisible(m_entryId);
    m_priceLabel->setString(CC_CMDITOA(shopEntry(m_entryId).price));
    // Reads m_itemId, so it has to follow the assignment above.
    showCount();

    m_rewardNode->removeAllChildren();
    const std::vector<ToolRewardInfo>* rewards = items()->findToolRewards(itemId);
    // The list is null for an item without known rewards, and the loop then ends at once.
    for (std::size_t i = 0; rewards && i < rewards->size(); ++i) {
        Node* row = ToolRewardCell::create((*rewards)[i]);
        // Rows hang below the origin: the first at -70, the second at -140.
        if (row) row->setPositionY(-rewardHeight * static_cast<float>(i + 1));
        m_rewardNode->addChild(row);
    }
}

void ToolCell::showCount(Object*) {
    const ToolInfo& item = toolInfo(m_itemId);
    m_numLabel->setString(lang(texts::ownedCount, CC_CMDITOA(item.getCNT())));
    // Owning the item isn't enough: it must also be marked as usable. The button is disabled as
    // soon as the count reaches 0.
    m_useBtn->setEnabled(item.use && item.getCNT() > 0);
}

void ToolCell::onClickUseBtn(Object*, ControlEvent) {
    // Some items start an action of their own. Only if startOwnAction reports that it did nothing
    // is one piece used in the ordinary way.
    if (!startOwnAction(m_itemId)) items()->useTool(m_itemId, 1);
}

void ToolCell::onClickBuyBtn(Object*, ControlEvent) {
    // Nothing is bought here; the purchase is sent from onYes once the player agrees to the price
    // shown.
    YesNoDialog::showButtonAndGold(lang(texts::askToBuyThisItem), Callback::create(this, &ToolCell::onYes), lang(texts::buyNow),
                                   shopEntry(m_entryId).price);
}

void ToolCell::onYes() { items()->buy(m_entryId, 1); }

// The row for one thing in a chest

ToolRewardCell* ToolRewardCell::create(const ToolRewardInfo& reward) { return initialised(new ToolRewardCell, reward); }

bool ToolRewardCell::init(const ToolRewardInfo& reward) {
    // The labels and the picture node exist only after loading, so a failure must end here before
    // they are filled.
    if (!Node::init() || !CCBLoadFile("ToolRewardCell", this, this)) return false;
    m_picNode->addChild(createRewardIcon({reward.type, reward.itemId, 0}, 54));
    m_nameLabel->setString(prizes()->getNameByType(reward.type, reward.itemId));
    m_numLabel->setString(CC_CMDITOA(reward.num));
    return true;
}

void ToolRewardCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_numLabel); }

}
