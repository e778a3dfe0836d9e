/*
 * Lists held items by tab and shows details of the selected one. The selection lives in
 * ToolController as bagSelection, shared with the row cells, and 0 means none. Changes lead to
 * rebuild, which collects ids, packs them into row texts, settles the selection, reloads the table
 * and updates the details. Using an item first plays an animation over the list, and count updates
 * wait until it ends. The view observes messages only between onEnter and onExit.
 */
#include "Classes/view/popup/store/bag/StoreBagView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/store/bag/StoreBagCell.h"

namespace game {

namespace {
// allItems equals the index of the first tab, so m_currentTab can be passed to heldItems as it is.
constexpr int allItems = 0, effectTag = 10000;
constexpr std::size_t leastRows = 10;
constexpr float rowHeight = 140, topMargin = 10;

struct Tab {
    const char *member, *selector, *title;
};
// The index of an entry is compared with ToolInfo::tab(), so the order must not change on its own.
constexpr Tab s_tabs[] = {{"m_hotBtn", "onClickHotBtn", texts::showAll},
                          {"m_resBtn", "onClickResBtn", texts::resources},
                          {"m_warBtn", "onClickWarBtn", texts::warItems},
                          {"m_buffBtn", "onClickBuffBtn", texts::boostItems},
                          {"m_othBtn", "onClickOthBtn", texts::otherItems}};

int& selection() { return items()->bagSelection; }

// Leaves out items with a count of zero and those whose isShow is 1. The stable sort keeps the
// order of allItemIds among items with equal orderNum.
std::vector<int> heldItems(int tab) {
    std::vector<const ToolInfo*> held;
    for (int id : items()->allItemIds)
        if (const ToolInfo& item = toolInfo(id); item.getCNT() > 0 && item.isShow != 1 && (tab == allItems || item.tab() == tab))
            held.push_back(&item);
    std::stable_sort(held.begin(), held.end(), [](const ToolInfo* a, const ToolInfo* b) { return a->orderNum < b->orderNum; });
    std::vector<int> ids;
    for (const ToolInfo* item : held) ids.push_back(item->itemId);
    return ids;
}

// Packs four ids into each text and rounds up: ids 1 to 5 give (5 + 3) / 4 = 2 rows, "1:2:3:4" and
// "5:". Rows of empty slots then bring the list to at least ten, so the result is never empty,
// which rebuild relies on.
std::vector<std::string> rowsOf(const std::vector<int>& ids) {
    constexpr std::size_t slots = StoreBagCell::slots;
    std::vector<std::string> rows((ids.size() + slots - 1) / slots);
    for (std::size_t i = 0; i < ids.size(); ++i) rows[i / slots] += std::to_string(ids[i]) + (i % slots == slots - 1 ? "" : ":");
    if (rows.size() < leastRows) rows.resize(leastRows, "-1:-1:-1:-1");
    return rows;
}

/// Creates the animation for the icon of a used item: the icon grows and shrinks back, or disappears if that was the last item.
Action* farewell(bool isUsedUp) {
    if (!isUsedUp) return Sequence::create(ScaleTo::create(0.5f, 1.5f), ScaleTo::create(0.5f, 1));
    // Lasts one second, like the other animation: 0.35 + 0.15, then 0.5 in which the icon shrinks
    // to nothing while it fades.
    return Sequence::create(
        ScaleTo::create(0.35f, 1.5f), ScaleTo::create(0.15f, 1.2f),
        Spawn::create(Sequence::create(ScaleTo::create(0.15f, 1.5f), ScaleTo::create(0.35f, 0)), FadeOut::create(0.5f)));
}
}

StoreBagView* StoreBagView::create() { return initialised(new StoreBagView); }

bool StoreBagView::init() {
    Node* layout = Node::init() ? CCBLoadFile("StoreBagView", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    for (std::size_t tab = 0; tab < m_tabs.size(); ++tab) CCCommonUtils::setButtonTitle(m_tabs[tab], lang(s_tabs[tab].title));
    CCCommonUtils::setButtonTitle(m_useBtn, lang(texts::useItem));
    m_table = addTable(m_infoList, this);
    return true;
}

void StoreBagView::bindLayout(LayoutBinder& layout) {
    for (std::size_t tab = 0; tab < m_tabs.size(); ++tab)
        layout.member(s_tabs[tab].member, m_tabs[tab]).selector(s_tabs[tab].selector, this, &StoreBagView::onClickTab);
    BIND_MEMBERS(layout, m_infoList, m_desBaseNode, m_picNode, m_useBtn, m_nameLabel, m_desLabel, m_numLabel);
    layout.selector("onClickUseBtn", this, &StoreBagView::onClickUseBtn);
}

void StoreBagView::onEnter() {
    Node::onEnter();
    for (const char* name : {"store.bag.show.des", "msg_refreash_tool_data"}) news()->addObserver(this, &StoreBagView::refreashData, name);
    news()->addObserver(this, &StoreBagView::onCountChanged, "msg.tool.change");
    // Also does the first fill of the list. A leftover effect has to go first, because showCounts
    // does nothing while one exists.
    endEffect();
}

void StoreBagView::onExit() {
    news()->removeAllObservers(this);
    // The marks of new items last until the player leaves the bag or changes the tab.
    items()->newItems.clear();
    Node::onExit();
}

// The list of items

void StoreBagView::onClickTab(Object* sender, ControlEvent) {
    m_currentTab = static_cast<int>(std::find(m_tabs.begin(), m_tabs.end(), sender) - m_tabs.begin());
    // Cleared before the rebuild, so that the new tab starts with its first item selected even if
    // it also contains the old one.
    selection() = 0;
    items()->newItems.clear();
    m_infoList->removeChildByTag(effectTag);
    rebuild();
    // After the first fill, rebuild reloads in place, so a new tab has to be stopped and moved to
    // its top explicitly.
    m_table->stopScrolling();
    m_table->showTop();
}

void StoreBagView::generateData() {
    selectTab(m_tabs, m_currentTab);
    m_tabItems = heldItems(m_currentTab);
    m_rows = rowsOf(m_tabItems);
    // Drops a selection that the tab no longer lists, for example after its last item was used.
    // selectDefault then picks another.
    if (std::find(m_tabItems.begin(), m_tabItems.end(), selection()) == m_tabItems.end()) selection() = 0;
}

// The object decides what happens. A positive Integer is the id of a used item and starts its
// animation; if its icon is not in view, the counts are refreshed instead. An Array comes from a
// tapped cell and has the row text first. Anything else, including null, only refreshes the
// counts.
void StoreBagView::refreashData(Object* object) {
    if (const auto* used = dynamic_cast<Integer*>(object); used && used->intValue() > 0 && startEffect(used->intValue())) return;
    const auto* place = dynamic_cast<Array*>(object);
    if (!place) return showCounts(0);
    // Comes before revealRow, which searches the new rows. If the tapped row's text has changed
    // meanwhile, it is not found and the list does not scroll.
    rebuild();
    revealRow(place->stringAt(0));
}

/// Updates the counts in the next frame, or after the animation of a used item or the player's tap has ended.
void StoreBagView::onCountChanged(Object*) { scheduleOnce(&StoreBagView::showCounts, 0); }

void StoreBagView::showCounts(float) {
    // No update is lost by returning here, because endEffect calls this method again after
    // removing the effect.
    if (m_infoList->getChildByTag(effectTag)) return;
    // During a touch, try again in the next frame: a rebuild could replace the item that the player is tapping.
    for (TableViewCell* row : m_table->getVisibleCells())
        if (static_cast<StoreBagCell*>(row)->isTouched() && !m_table->isDragging()) return onCountChanged(nullptr);
    rebuild();
}

void StoreBagView::rebuild() {
    // True only before the first rebuild, since rowsOf always returns rows.
    const bool isFirst = m_rows.empty();
    // The order matters: selectDefault needs the new item list, and the cells read the selection
    // while the table reloads.
    generateData();
    selectDefault();
    if (isFirst)
        m_table->reloadData();
    else
        reloadInPlace(m_table);
    setDetailByInfo();
}

void StoreBagView::selectDefault() {
    // In an empty tab the selection stays 0, and setDetailByInfo hides the details.
    if (selection() || m_tabItems.empty()) return;
    selection() = m_tabItems.front();
    post("guide_index_change", String::create("GD_first"));
}

/// Scrolls the list if its lower edge hides a part of this row.
void StoreBagView::revealRow(const std::string& row) {
    const auto found = std::find(m_rows.begin(), m_rows.end(), row);
    if (found == m_rows.end()) return;
    // Height of the rows below this one. With ten rows, index 6 has three below it, so 420. At an
    // offset of −560 the window starts 560 above the bottom of the content and cuts the row off,
    // so the offset becomes −420.
    const float lowerEdge = static_cast<float>(m_rows.end() - found - 1) * rowHeight;
    if (lowerEdge < -m_table->getContentOffset().y) m_table->setContentOffset(Point(0, -lowerEdge));
}

// The first row is taller by the top margin. revealRow can ignore this, because the first row is
// never below another.
Size StoreBagView::tableCellSizeForIndex(TableView*, long index) { return {540, rowHeight + (index == 0 ? topMargin : 0)}; }

TableViewCell* StoreBagView::tableCellAtIndex(TableView* table, long index) {
    if (index >= static_cast<long>(m_rows.size())) return nullptr;
    auto* cell = static_cast<StoreBagCell*>(table->dequeueCell());
    if (!cell) return StoreBagCell::create(m_rows[index], m_infoList);
    cell->setData(m_rows[index]);
    return cell;
}

// The details of the selected item

void StoreBagView::setDetailByInfo() {
    m_desBaseNode->setVisible(selection());
    // While another page slides over this one, leave the title bar alone: it already belongs to that page.
    if (popups()->isOnTop(this) || !popups()->isSliding()) showHud(selection() ? HudPageBelowTitle : HudPage);
    if (!selection()) return;
    m_picNode->removeAllChildren();
    CCCommonUtils::createGoodsIcon(selection(), m_picNode, Size(110, 110), m_numLabel, m_nameLabel, m_desLabel);
    // Items whose `use` is 0 can be viewed but not used from here.
    m_useBtn->setEnabled(toolInfo(selection()).use != 0);
}

bool StoreBagView::startEffect(int itemId) {
    Node* slot = nullptr;
    // Only rows in view are searched. For an item elsewhere the method returns false, and the
    // caller refreshes the counts at once.
    for (TableViewCell* row : m_table->getVisibleCells())
        if (Node* icon = static_cast<StoreBagCell*>(row)->getIconOf(itemId)) slot = icon;
    if (!slot) return false;
    // Hides the real icon while a larger copy plays the animation in its place. Filling the row
    // again makes it visible.
    slot->setVisible(false);
    // Keeps at most one effect when items are used in quick succession.
    m_infoList->removeChildByTag(effectTag);

    Node* sparks = Node::create();
    for (int i = 1; i <= 3; ++i) sparks->addChild(ParticleController::createParticle("MallBagUse_" + std::to_string(i)));
    sparks->setScale(1.5f);
    const ToolInfo& item = toolInfo(itemId);
    Sprite* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(item.picture(), true, CCLoadSpriteType_GOODS), 120);
    // A count below 1 selects the animation in which the icon disappears. endEffect runs last and
    // lets the delayed count update through.
    icon->runAction(Sequence::create(farewell(item.getCNT() < 1), Callback::createWeak(this, &StoreBagView::endEffect)));
    Node* effect = Node::create();
    // Converts through world space because the effect is a child of the list node and not of the
    // row, so reloading rows does not remove it.
    effect->setPosition(m_infoList->convertToNodeSpace(slot->convertToWorldSpace(Point())));
    effect->addChild(sparks);
    effect->addChild(icon);
    m_infoList->addChild(effect, 1, effectTag);
    return true;
}

void StoreBagView::endEffect() {
    m_infoList->removeChildByTag(effectTag);
    showCounts(0);
}

Node* StoreBagView::getGuideNode(const std::string& name) const {
    // Gives null while the button cannot be pressed, for example when no item is selected.
    if (name == "GD_use") return m_useBtn->isEnabled() && m_useBtn->isShown() ? m_useBtn.get() : nullptr;
    if (name == "GD_out") return hud()->m_popupReturnBtn;
    // This is the first slot of the top row, whichever item is selected. The result is null if the
    // table has no cell for that row at the moment.
    const auto* first = static_cast<StoreBagCell*>(m_table->cellAtIndex(0));
    return name == "GD_first" && first ? first->getSlot(1) : nullptr;
}

}
