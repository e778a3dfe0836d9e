/*
 * Fills the mall's list from the shelf of the selected tab. A tab click or a message about hot
 * items leads to refreshView, which has generateData filter the shelf into m_entryIds and then
 * reloads the table. The table asks tableCellAtIndex for rows, and each row takes two neighbouring
 * ids from that list. The list and the table must therefore change together.
 */
#include "Classes/view/popup/store/mall/StoreMallView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/store/bag/itemActions.h"
#include "Classes/view/popup/store/mall/StoreMallCell.h"

namespace game {

namespace {
// Index of the hot row in s_tabs; it has to follow if the rows are reordered.
constexpr int hotTab = 4;

struct Tab {
    const char *member, *selector, *title;
    std::vector<int> ShopItemController::*shelf;
};
// The order fixes the tab numbers: row i describes m_tabs[i]. The last field is a pointer to the
// controller's list, so the list is read afresh at each refresh.
constexpr Tab s_tabs[] = {{"m_warBtn", "onClickWarBtn", texts::warItems, &ShopItemController::groupList2},
                          {"m_buffBtn", "onClickBuffBtn", texts::boostItems, &ShopItemController::groupList3},
                          {"m_resBtn", "onClickResBtn", texts::resources, &ShopItemController::groupList1},
                          {"m_othBtn", "onClickOthBtn", texts::otherItems, &ShopItemController::groupList4},
                          {"m_hotBtn", "onClickHotBtn", texts::popular, &ShopItemController::hotList}};
}

StoreMallView* StoreMallView::create() { return initialised(new StoreMallView); }

bool StoreMallView::init() {
    Node* layout = Node::init() ? CCBLoadFile("StoreMallView", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    for (std::size_t tab = 0; tab < m_tabs.size(); ++tab) CCCommonUtils::setButtonTitle(m_tabs[tab], lang(s_tabs[tab].title));
    // Read once for the life of the view; generateData compares entries with this level, even if
    // the city has grown since.
    m_cityLevel = buildings()->getMainCityLv();
    m_tab = hotTab;
    m_table = addTable(m_infoList, this);
    return true;
}

void StoreMallView::bindLayout(LayoutBinder& layout) {
    for (std::size_t tab = 0; tab < m_tabs.size(); ++tab)
        layout.member(s_tabs[tab].member, m_tabs[tab]).selector(s_tabs[tab].selector, this, &StoreMallView::onClickTab);
    BIND_MEMBERS(layout, m_infoList);
}

/// Creates the rows when the mall is first shown, because the player may open only the bag.
void StoreMallView::onEnter() {
    Node::onEnter();
    // The sale data can arrive while the mall is open, and it may change both the hot list and the
    // prices.
    news()->addObserver(this, &StoreMallView::refreshView, "msg.tool.hotget.return");
    showHud(HudPage);
    // Coming back keeps the existing rows. If the filter had left nothing, the list is tried
    // again.
    if (m_entryIds.empty()) refreshView();
}

void StoreMallView::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

void StoreMallView::onClickTab(Object* sender, ControlEvent) {
    // The button's position in m_tabs is the tab number. The sender has to be one of these
    // buttons, as any other would give 5, which is past the end of s_tabs.
    m_tab = static_cast<int>(std::find(m_tabs.begin(), m_tabs.end(), sender) - m_tabs.begin());
    refreshView();
}

void StoreMallView::refreshView(Object*) {
    generateData();
    m_table->reloadData();
}

void StoreMallView::generateData() {
    selectTab(m_tabs, m_tab);
    m_entryIds.clear();
    // An entry needs a price above 0, a level that the city has reached and an item that isOfUse
    // accepts. With city level 10, buyLV 10 passes and 11 is left out.
    for (int id : ShopItemController::getInstance()->*s_tabs[m_tab].shelf)
        if (shopEntry(id).price > 0 && shopEntry(id).buyLV <= m_cityLevel && isOfUse(shopEntry(id).shopItemID)) m_entryIds.push_back(id);
}

TableViewCell* StoreMallView::tableCellAtIndex(TableView* table, long index) {
    // With five entries, row 2 starts at 4 and has no right neighbour, so its second column gets
    // noEntry. The index must be below numberOfCellsInTableView, since the left entry is read
    // without a test.
    const std::size_t first = 2 * static_cast<std::size_t>(index);
    const int left = m_entryIds[first], right = first + 1 < m_entryIds.size() ? m_entryIds[first + 1] : StoreMallCell::noEntry;
    auto* cell = static_cast<StoreMallCell*>(table->dequeueCell());
    if (!cell) return StoreMallCell::create(left, right, m_infoList);
    cell->setData(left, right);
    return cell;
}

}
