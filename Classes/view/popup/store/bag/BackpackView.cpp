/*
 * Lists the items that the player holds in a grid of six columns, filtered by four tabs. A tab
 * click or a message about changed items leads to refreashData, which rebuilds the list of ids and
 * reloads the table. The table then asks the view for cells, which are reused through setData. A
 * tap on a filled slot either starts the item's own action or opens the dialog for using it.
 */
#include "Classes/view/popup/store/bag/BackpackView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/bag/UseBackpackItemView.h"
#include "Classes/view/popup/store/bag/itemActions.h"

namespace game {

namespace {
constexpr unsigned columns = 6;
constexpr Size slotSize{103, 110};

struct Tab {
    const char *member, *selector, *title;
};
// The order is fixed: an entry's index selects its button in m_tabs, and STORE_WAR plus that index
// is the tab's value in m_tab.
constexpr Tab s_tabs[] = {{"m_warBtn", "onClickWarBtn", texts::warItems},
                          {"m_spdBtn", "onClickSpdBtn", texts::speedUp},
                          {"m_resBtn", "onClickResBtn", texts::resources},
                          {"m_othBtn", "onClickOthBtn", texts::otherItems}};

const ViewEntry<BackpackView> s_entry("BackpackView", [] { return BackpackView::create(BAG_TYPE, STORE_RESOURCE); });

// The type is checked before the group, so a speed-up item of group 1 goes under speed-ups and not
// under resources. Groups other than 1 and 2 end up under other items.
int tabOf(const ToolInfo& item) {
    if (item.type == ITEM_SPEED_UP) return STORE_SPEED_UP;
    if (item.group == 1) return STORE_RESOURCE;
    return item.group == 2 ? STORE_WAR : STORE_OTHER;
}
}

BackpackView* BackpackView::create(StoreType, StoreResourceType tab) { return initialised(new BackpackView, tab); }

bool BackpackView::init(StoreResourceType tab) {
    if (!initWithLayout("BackpackView")) return false;
    setShowUItype(HudPage);
    m_tab = tab;
    for (std::size_t i = 0; i < m_tabs.size(); ++i) CCCommonUtils::setButtonTitle(m_tabs[i], lang(s_tabs[i].title));
    m_table = addGrid(m_infoList, this);
    return true;
}

void BackpackView::bindLayout(LayoutBinder& layout) {
    for (std::size_t i = 0; i < m_tabs.size(); ++i)
        layout.member(s_tabs[i].member, m_tabs[i]).selector(s_tabs[i].selector, this, &BackpackView::onClickTab);
    BIND_MEMBERS(layout, m_infoList);
}

void BackpackView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::bag));
    for (const char* name : {"msg_refreash_tool_data", "msg.tool.change"}) news()->addObserver(this, &BackpackView::refreashData, name);
    refreashData();
}

void BackpackView::onClickTab(Object* sender, ControlEvent) {
    // All four buttons share this handler, so the sender's position gives the tab: the third
    // button has index 2 and yields STORE_WAR + 2.
    m_tab = STORE_WAR + static_cast<int>(std::find(m_tabs.begin(), m_tabs.end(), sender) - m_tabs.begin());
    refreashData();
}

/// Lists the tab's items, and fills the rest of the window with empty slots.
void BackpackView::refreashData(Object*) {
    selectTab(m_tabs, m_tab - STORE_WAR);
    m_itemIds.clear();
    for (int id : items()->allItemIds)
        if (toolInfo(id).getCNT() > 0 && tabOf(toolInfo(id)) == m_tab) m_itemIds.push_back(id);
    // Counts only whole rows: a height of 600 gives 600 / 110 = 5 rows, or 30 slots.
    const std::size_t inView = static_cast<std::size_t>(m_infoList->getContentSize().height / slotSize.height) * columns;
    // This has to come before the padding below, which would make the size reach inView in every
    // case. With fewer items than slots in view there is nothing to scroll.
    m_table->setTouchEnabled(m_itemIds.size() >= inView);
    if (m_itemIds.size() < inView) m_itemIds.resize(inView, -1);
    m_table->reloadData();
}

TableViewCell* BackpackView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= m_itemIds.size()) return nullptr;
    auto* cell = static_cast<BackpackCell*>(table->dequeueGrid());
    // create fills a new cell itself, so only a reused one needs setData here.
    if (!cell) return BackpackCell::create(m_itemIds[index]);
    cell->setData(m_itemIds[index]);
    return cell;
}

unsigned BackpackView::numberOfCellsInTableView(CCMultiColTableView*) {
    // Rounds up to whole rows: 31 ids give 36 / 6 = 6 rows. For the places left over in the last
    // row, gridAtIndex returns null.
    return static_cast<unsigned>(m_itemIds.size() + columns - 1) / columns;
}

unsigned BackpackView::numberOfGridsInCell(CCMultiColTableView*) { return columns; }

Size BackpackView::gridSizeForTable(CCMultiColTableView*) { return slotSize; }

// The slot for one item

BackpackCell* BackpackCell::create(int itemId) {
    BackpackCell* cell = initialised(new BackpackCell);
    if (cell) cell->setData(itemId);
    return cell;
}

void BackpackCell::setData(int itemId) {
    // Returns the node with its own type, so that a new node can be placed, added and passed on in
    // one expression.
    const auto put = [this](auto* node, Point place) {
        node->setPosition(place);
        addChild(node);
        return node;
    };
    m_itemId = itemId;
    // A reused cell still has the nodes of its previous item.
    removeAllChildren();
    setContentSize(102, 102);
    m_frame = put(CCLoadSprite::createSprite("UI_dikuang.png"), {50, 50});
    // An empty slot keeps its frame, but isHit rejects touches on it.
    if (itemId == -1) return;
    Node* icon = put(Node::create(), {50, 50});
    put(CCLoadSprite::createSprite("Ui_shuzi_frame.png"), {87, 82});
    CCCommonUtils::createGoodsIcon(itemId, icon, Size(92, 92), put(CCLabelZD::create("", 20), {87, 85}));
}

bool BackpackCell::isHit(const Touch* touch) const { return m_itemId != -1 && isTouchOnShown(m_frame, touch); }

void BackpackCell::tapped() {
    // A true result means that the item's own action has started, so no dialog is opened.
    if (!startOwnAction(m_itemId)) popups()->addPopupView(UseBackpackItemView::create(m_itemId));
}

}
