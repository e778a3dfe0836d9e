/*
 * Lets the player choose an item to give away with a mail. MailGiftCell shows the current choice
 * and, when tapped, opens MailGiftItemView, which lists the suitable items in rows of
 * MailGiftItemCell. A choice travels as news under `giftChosen`, either as an item's id or as an
 * array of id and count. The cell and the open list both listen to it: the cell shows the item,
 * the list closes. The kind of gift is handed down from the cell to the rows and decides which
 * items are offered and how a tap is handled.
 */
#include "Classes/view/popup/mail/writing/MailGiftView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"

namespace game {

namespace {
const std::string giftChosen = "msg.mail.gift.choose";

// Returns the choice if it is an array with at least two entries, the id and then the count.
// Anything else, including null, gives null.
const Array* idAndCountIn(Object* choice) {
    const auto* list = dynamic_cast<Array*>(choice);
    return countOf(list) >= 2 ? list : nullptr;
}
}

void MailGiftView::addToolIcon(int itemId, Node* node, CCLabelZD* name, CCLabelZD* description) {
    // Cells are reused and choices change, so the previous icon must go first, or the icons would
    // pile up.
    node->removeAllChildren();
    const Size size = node->getContentSize();
    // A node without a width gets an icon of 100 by 100.
    CCCommonUtils::createGoodsIcon(itemId, node, size.width > 0 ? size : Size(100, 100), nullptr, name, description);
}

// The layout must be loaded before the labels are set, because loading fills the members. The
// first item goes through refreshData() like a later choice; a plain id leaves the count alone, so
// that is set to 0 separately.
MailGiftCell* MailGiftCell::create(Size chooserSize, int giftKind, int itemId) {
    MailGiftCell* cell = initialised(new MailGiftCell);
    if (!cell->load("MailGiftCell")) return nullptr;
    cell->setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    cell->m_giftKind = giftKind;
    cell->m_chooserSize = chooserSize;
    cell->m_lblTitle->setString(lang(texts::bag));
    cell->m_lblName->setString(lang(texts::yourGift));
    cell->refreshData(Integer::create(itemId));
    cell->setItemCount(0);
    cell->addEffect();
    TapArea::addTo(
        cell->m_sprChoose, [cell] { cell->onChooseItem(); }, steadyFinger, 1, false);
    return cell;
}

void MailGiftCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_headNode, m_sprChoose, m_effectLayer, m_lblTitle, m_lblDes, m_lblName, m_lblInfo, m_nodeCount, m_numLabel);
}

// The cell listens only while it is on the stage; onExit() ends this.
void MailGiftCell::onEnter() {
    ReportCell::onEnter();
    news()->addObserver(this, &MailGiftCell::refreshData, giftChosen);
    news()->addObserver(this, &MailGiftCell::showStock, "msg.tool.change");
}

void MailGiftCell::onExit() {
    news()->removeAllObservers(this);
    ReportCell::onExit();
}

// Accepts both forms of a choice: a plain number sets only the item, while an array such as {200,
// 5} sets item 200 and the count 5. Anything else sets the id to -1.
void MailGiftCell::refreshData(Object* choice) {
    const auto* id = dynamic_cast<Value*>(choice);
    m_itemId = id ? id->intValue() : -1;
    if (const Array* pair = idAndCountIn(choice)) {
        m_itemId = pair->intAt(0);
        setItemCount(pair->intAt(1));
    }
    showStock();
    MailGiftView::addToolIcon(m_itemId, m_headNode, m_lblInfo);
}

// Shows how many of the gift kind itself the player has left, not how many of the chosen item. A
// negative count is shown as 0.
void MailGiftCell::showStock(Object*) {
    const char* owned = m_giftKind == itemIds::friendsGift    ? texts::tokensOfFriendshipLeft
                        : m_giftKind == itemIds::allianceGift ? texts::allianceFeastsLeft
                                                              : texts::giftBoxesLeft;
    m_lblDes->setString(lang(owned, CC_CMDITOA(std::max(0, toolInfo(m_giftKind).getCNT()))));
}

// A count of 0 hides the number, as for choices made without a count.
void MailGiftCell::setItemCount(int count) {
    m_itemCount = count;
    m_nodeCount->setVisible(count > 0);
    m_numLabel->setString(CC_CMDITOA(count));
}

void MailGiftCell::onChooseItem() {
    // Without at least one of the gift kind in stock, the tap does nothing.
    if (toolInfo(m_giftKind).getCNT() > 0) popups()->addPopupView(MailGiftItemView::create(m_chooserSize, m_giftKind));
}

// Places two glows on each of the four sides, after removing earlier ones so that they do not
// double. At (70, 0) these are "UIGlow_LR_1" and "UIGlow_LR_3", scaled to 0.5 by 0.9; above and
// below, the "UIGlow_UD_" particles have the two scales swapped.
void MailGiftCell::addEffect() {
    constexpr float reach = 70, along = 0.9f, across = 0.5f;
    removeEffect();
    for (const Point side : {Point(reach, 0), Point(-reach, 0), Point(0, reach), Point(0, -reach)})
        for (const char* number : {"1", "3"}) {
            const bool isUpright = side.x != 0;
            Node* glow = ParticleController::createParticle(std::string(isUpright ? "UIGlow_LR_" : "UIGlow_UD_") + number, side);
            if (!glow) return;
            glow->setScaleX(isUpright ? across : along);
            glow->setScaleY(isUpright ? along : across);
            m_effectLayer->addChild(glow);
        }
}

MailGiftItemCell* MailGiftItemCell::create(const Row& row, Node*, int giftKind) {
    constexpr float tolerance = 10;
    MailGiftItemCell* cell = initialised(new MailGiftItemCell);
    if (!CCBLoadFile("MailGiftItemCell", cell, cell)) return nullptr;
    cell->m_giftKind = giftKind;
    // The tap area remembers the slot, not the item, because a reused cell gets other items later;
    // the id is looked up at the tap. Slots count from 0, but the nodes of the layout from 1.
    for (std::size_t slot = 0; slot < row.size(); ++slot)
        TapArea::addTo(
            cell->m_picBGs[slot + 1], [cell, slot] { cell->choose(cell->m_slotIds[slot]); }, tolerance, 1, false);
    cell->setData(row);
    return cell;
}

void MailGiftItemCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_selectSpr);
    layout.members("m_picBG", m_picBGs).members("m_itemNode", m_itemNodes).members("m_picNode", m_picNodes);
    layout.members("m_numLabel", m_numLabels);
}

// An id of -1 marks an empty slot, whose node is hidden. Visibility is set for each slot, because
// a reused cell may have hidden it before.
void MailGiftItemCell::setData(const Row& row) {
    m_slotIds = row;
    for (std::size_t slot = 0; slot < row.size(); ++slot) {
        m_itemNodes[slot + 1]->setVisible(row[slot] != -1);
        if (row[slot] == -1) continue;
        m_numLabels[slot + 1]->setString(CC_CMDITOA(toolInfo(row[slot]).getCNT()));
        MailGiftView::addToolIcon(row[slot], m_picNodes[slot + 1]);
    }
}

// Moves the frame to the slot with the given item, or hides it if this row does not have it. With
// the slots {11, 12, 13, -1}, id 12 is at index 1, so the frame goes to m_picBGs[2].
void MailGiftItemCell::updateSelectState(Object* itemId) {
    const auto* id = dynamic_cast<Value*>(itemId);
    const auto slot = id ? std::find(m_slotIds.begin(), m_slotIds.end(), id->intValue()) : m_slotIds.end();
    m_selectSpr->setVisible(slot != m_slotIds.end());
    if (slot != m_slotIds.end()) m_selectSpr->setPosition(m_picBGs[slot - m_slotIds.begin() + 1]->getPosition());
}

// A gift to a friend first opens the dialog for the number. A gift box or alliance gift is
// announced at once with the id alone, which also closes the list. Taps on empty slots are
// ignored.
void MailGiftItemCell::choose(int itemId) const {
    if (itemId == -1) return;
    if (m_giftKind == itemIds::friendsGift)
        popups()->addPopupView(ToolNumSelectView::create(itemId, ToolNumSelectView::Gift));
    else if (m_giftKind == itemIds::giftBox || m_giftKind == itemIds::allianceGift)
        post(giftChosen, Integer::create(itemId));
}

bool MailGiftItemView::init(Size size, int giftKind) {
    if (!initWithLayout("MailGiftItemView")) return false;
    m_giftKind = giftKind;
    m_bgSpr->setContentSize(size);
    m_nodeList->setContentSize(size.width - 20, size.height - 50);
    // The bounding box must be read after the background has its new size, because the list is
    // placed from its lower left corner.
    m_nodeList->setPosition(m_bgSpr->boundingBox().origin + Point(20, 25));
    m_tableView = addTable(m_nodeList, this);
    onTapBeside(m_bgSpr);
    refreshData();
    return true;
}

void MailGiftItemView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bgSpr, m_nodeList); }

void MailGiftItemView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &MailGiftItemView::onChooseBack, giftChosen);
    news()->addObserver(this, &MailGiftItemView::refreshData, "msg.tool.change");
}

bool MailGiftItemView::sortByUseOder(int first, int second) { return toolInfo(first).orderNum < toolInfo(second).orderNum; }

// Collects the items that can be given with this kind of gift. Those of the first pass are sorted
// by `orderNum`, with equal ones left in their order; items of `type7Items` that are not yet
// listed follow unsorted.
void MailGiftItemView::generateData() {
    const auto isGift = [this](int id) { return toolInfo(id).giftable && items()->countToGive(id, m_giftKind) > 0; };
    std::vector<int> ids;
    for (const int id : items()->allItemIds)
        if (id != itemIds::giftBox && isGift(id)) ids.push_back(id);
    std::stable_sort(ids.begin(), ids.end(), &sortByUseOder);
    for (const int id : items()->type7Items)
        if (isGift(id) && std::find(ids.begin(), ids.end(), id) == ids.end()) ids.push_back(id);
    constexpr std::size_t perRow = std::tuple_size_v<MailGiftItemCell::Row>;
    // Five ids give 5 / 4 + 1 = 2 rows, the second with one item and three empty slots. Because of
    // the added row, there is at least one row even without items.
    m_rows.assign(ids.size() / perRow + 1, {-1, -1, -1, -1});
    for (std::size_t i = 0; i < ids.size(); ++i) m_rows[i / perRow][i % perRow] = ids[i];
}

// Also runs when the stock changes, since an item that has run out must leave the list and the
// others move up.
void MailGiftItemView::refreshData(Object*) {
    generateData();
    reloadInPlace(m_tableView);
}

TableViewCell* MailGiftItemView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<MailGiftItemCell*>(table->dequeueCell());
    if (!cell) return MailGiftItemCell::create(m_rows[index], m_nodeList, m_giftKind);
    cell->setData(m_rows[index]);
    return cell;
}

// Closes for both forms of a choice, so that it works with and without a count.
void MailGiftItemView::onChooseBack(Object* choice) {
    if (dynamic_cast<Value*>(choice) || idAndCountIn(choice)) closeSelf();
}

}
