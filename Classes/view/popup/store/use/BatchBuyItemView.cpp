/*
 * Lists the shop's packs of one item and buys the pack whose button is pressed. updateInfo fetches
 * entry ids, pack sizes and prices as three lists with matching indices, and gridAtIndex hands one
 * position of each to a BatchItemCell. The label above the list is refreshed separately whenever
 * the owned count changes.
 */
#include "Classes/view/popup/store/use/BatchBuyItemView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

// Registers the page in the view table with a sample item and a need of 12.
static const ViewEntry<BatchBuyItemView> s_entry("BatchBuyItemView", [] { return BatchBuyItemView::create(itemIds::plans, 12); });

BatchBuyItemView* BatchBuyItemView::create(int itemId, int needed, const std::string& returnParameter, const std::string& returnView) {
    return initialised(new BatchBuyItemView, itemId, needed, returnParameter, returnView);
}

bool BatchBuyItemView::init(int itemId, int needed, const std::string& returnParameter, const std::string& returnView) {
    // The item and the need are stored first, because updateInfo and the label read them.
    m_itemId = itemId;
    m_needed = needed;
    leadBackToCity(returnView, text::toInt(returnParameter));
    if (!load("BatchBuyItemView", texts::buyItems)) return false;
    updateInfo();
    return true;
}

void BatchBuyItemView::bindLayout(LayoutBinder& layout) {
    ShopEntryListView::bindLayout(layout);
    BIND_MEMBERS(layout, m_nameLabel);
}

void BatchBuyItemView::onEnter() {
    ShopEntryListView::onEnter();
    news()->addObserver(this, &BatchBuyItemView::refreashData, "msg.tool.change");
    // The count may have changed since the label was last set, so it isn't left to the next
    // message.
    refreashData();
}

void BatchBuyItemView::updateInfo() {
    std::vector<int> entryIds;
    // Both lists are emptied along with the fresh entryIds, so that index i still means the same
    // pack in all three after a repeated call.
    m_packSizes.clear();
    m_prices.clear();
    ShopItemController::getInstance()->getShopItemListByItemId(m_itemId, entryIds, m_packSizes, m_prices);
    showEntries(entryIds);
    refreashData();
}

void BatchBuyItemView::refreashData(Object*) {
    const ToolInfo& item = toolInfo(m_itemId);
    const std::string held = CC_CMDITOA(item.getCNT());
    // One item shows no label at all. Shells show only the number held, such as 7 after a colon,
    // while other items show the name with the held and the needed number.
    m_nameLabel->setVisible(m_itemId != itemIds::jestersBell);
    m_nameLabel->setString(m_itemId == itemIds::shell ? lang(texts::shells) + ":" + held
                                                      : lang(texts::ownedOfNeeded, item.getName(), held, CC_CMDITOA(m_needed)));
}

TableViewCell* BatchBuyItemView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // A position past the last entry gets no cell; without this test the three lists would be read
    // beyond their ends.
    if (index >= m_entryIds.size()) return nullptr;
    auto* cell = static_cast<BatchItemCell*>(table->dequeueGrid());
    if (!cell) return BatchItemCell::create(m_entryIds[index], m_packSizes[index], m_prices[index]);
    cell->setData(m_entryIds[index], m_packSizes[index], m_prices[index]);
    return cell;
}

// The row for one pack size

BatchItemCell* BatchItemCell::create(int entryId, int packSize, float price) {
    return initialised(new BatchItemCell, entryId, packSize, price);
}

bool BatchItemCell::init(int entryId, int packSize, float price) {
    if (!load()) return false;
    setData(entryId, packSize, price);
    return true;
}

void BatchItemCell::setData(int entryId, int packSize, float price) {
    // Comes first, because item() below depends on the entry that the row shows.
    showEntry(entryId);
    m_price = price;
    // A pack of 5 gets " *5" after the name; a single piece shows the name alone.
    m_nameLabel->setString(item().getName() + (packSize > 1 ? " *" + CC_CMDITOA(packSize) : ""));
    m_btnMsgLabel->setString(lang(texts::buyNow));
}

// Replaces the owned count and the use button of the base row, as this row only sells.
void BatchItemCell::showCount() {
    m_numLabel->setVisible(false);
    offerUse(false);
}

void BatchItemCell::onClickBuyBtn(Object*, ControlEvent) {
    // A rejected tap leaves the stored time alone, so the guard measures from the last purchase
    // that was sent. The time is set before sending, so that a quick second tap is already
    // covered.
    if (DoubleTapGuard::isSecondHalf(m_lastPurchase)) return;
    m_lastPurchase = clock::now();
    items()->buyTool(1, getEntryId(), 1, {}, m_price);
}

}
