/*
 * Shows two shop entries side by side and turns touches into descriptions or purchases. setData
 * hands an entry id to each column, which draws its icon, price and sale state. A touch on a
 * picture starts timers that lead to the description or a chest's tooltip, and endPress undoes
 * what a press has started. A tap on a price goes from onClickBuyBtn through the dialog to
 * onBuyTool, and the answer comes back to onRetBuyTool, which redraws the sale state.
 */
#include "Classes/view/popup/store/mall/StoreMallCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/store/mall/StoreBuyConfirmDialog.h"
#include "Classes/view/popup/store/mall/StoreMallCellTip.h"

namespace game {

namespace {
constexpr int touchPriority = 1, tipLevel = 5;
constexpr float tapTolerance = 10, holdTime = 0.2f, longPress = 0.5f, pressedScale = 1.2f;
constexpr float descriptionX[] = {290, 172}, rightTipX = 100;
constexpr Color3 priceColour{255, 255, 0}, soldOutText{156, 156, 156}, soldOutTint{90, 85, 81};

ToolInfo& itemOf(int entryId) { return toolInfo(shopEntry(entryId).shopItemID); }

// Both flags must be set: an item marked hot whose sale isn't active is sold at the entry's
// ordinary price.
bool isOnHotSale(const ToolInfo& item) { return item.isHot && item.hotActive; }
}

StoreMallCell* StoreMallCell::create(int left, int right, Node* listNode) { return initialised(new StoreMallCell, left, right, listNode); }

bool StoreMallCell::init(int left, int right, Node* listNode) {
    Node* layout = TableViewCell::init() ? CCBLoadFile("StoreMallCell", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_listNode = listNode;
    // setData writes to the bound nodes, so it has to wait until the layout is loaded.
    setData(left, right);
    return true;
}

void StoreMallCell::bindLayout(LayoutBinder& layout) {
    m_columns[0].bind(layout, "1");
    m_columns[1].bind(layout, "2");
    BIND_MEMBERS(layout, m_desNode, m_desName, m_desLabel);
}

void StoreMallCell::onEnter() {
    TableViewCell::onEnter();
    // The last argument leaves touches unswallowed, so that the list around the row still receives
    // a touch that began on it.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
}

void StoreMallCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    // A chest's tooltip hangs in another layer and its touch callback points at this cell, so it
    // has to go when the cell leaves. The timers stop here too.
    endPress();
    TableViewCell::onExit();
}

void StoreMallCell::setData(int left, int right) {
    // A reused row shows other entries, so a purchase still waiting for the earlier ones must not
    // block these.
    m_isPending = false;
    m_desNode->setVisible(false);
    m_columns[0].show(left);
    m_columns[1].show(right);
}

// One of the two entries in a row

void StoreMallCell::Column::bind(LayoutBinder& layout, const std::string& number) {
    const auto member = [&](const char* prefix, auto& holder) { layout.member((prefix + number).c_str(), holder); };
    member("m_itemNode", node);
    member("m_picNode", picNode);
    member("m_picBG", picBG);
    member("m_goldSpr", goldSpr);
    member("m_buyBtnSpr", buySpr);
    member("m_buyBtngraySpr", buyGraySpr);
    member("m_saleoutSpr", saleOutSpr);
    member("m_itemHotNode", hotNode);
    member("m_nameLabel", name);
    member("m_priceLabel", price);
    member("m_hotdesText", hotCaption);
    member("m_hotpriceLabel", formerPrice);
    // Here the column number stands inside the name, as in m_hotNum1Text; the members above end
    // with it, as in m_itemNode1.
    layout.member(("m_hotNum" + number + "Text").c_str(), hotNum);
}

void StoreMallCell::Column::show(int id) {
    entryId = id;
    node->setVisible(id != noEntry);
    // An absent entry has no item to look up, so the rest must be skipped.
    if (id == noEntry) return;
    picNode->removeAllChildren();
    CCCommonUtils::createGoodsIcon(itemOf(id).itemId, picNode, Size(110, 110), nullptr, name);
    showHotSale();
}

// Sets visibility, colours and position for both states, because rows are reused and the state can
// change after a purchase. In a hot sale the price moves up from y 0 to y 11.
void StoreMallCell::Column::showHotSale() {
    if (entryId == noEntry) return;
    const ToolInfo& item = itemOf(entryId);
    const bool isHot = isOnHotSale(item), isSoldOut = !canBuy();
    hotNode->setVisible(isHot);
    price->setString(CC_CMDITOA(isHot ? item.hotPrice : shopEntry(entryId).price));
    price->setPositionY(isHot ? 11 : 0);
    price->setColor(isSoldOut ? soldOutText : priceColour);
    buyGraySpr->setVisible(isSoldOut);
    saleOutSpr->setVisible(isSoldOut);
    for (Node* tinted : {goldSpr.get(), picNode.get()}) tinted->setColor(isSoldOut ? soldOutTint : WHITE);
    if (!isHot) return;
    hotCaption->setString(lang(texts::popular));
    hotNum->setString(std::to_string(item.hotNum));
    formerPrice->setString(CC_CMDITOA(item.priceHot));
}

// Ordinary entries have no stock limit here, while a hot one needs hotNum above 0; at 0 it appears
// as sold out. The test for noEntry comes first, so that -1 is never looked up.
bool StoreMallCell::Column::canBuy() const { return entryId != noEntry && (!isOnHotSale(itemOf(entryId)) || itemOf(entryId).hotNum > 0); }

// Handling touches

bool StoreMallCell::ccTouchBegan(Touch* touch) {
    endPress();
    m_isHeld = false;
    // Rows can reach beyond the visible part of the list, so the touch has to lie within both.
    if (!isTouchInside(m_listNode, touch) || !isTouchInside(this, touch)) return false;
    m_touchStart = touch->getLocation();
    // The index stays at the column that was hit, or ends at 2 if none was, which setDesNode takes
    // as no column.
    for (m_pressedColumn = 0; m_pressedColumn < 2; ++m_pressedColumn) {
        const Column& column = m_columns[m_pressedColumn];
        if (isTouchOnShown(column.picBG, touch)) {
            // A touch released after 0.3 s has already opened the description; endPress closes it
            // and ccTouchEnded opens it again to stay. After 0.6 s the touch counts as held, so
            // the description stays closed on release.
            scheduleOnce(&StoreMallCell::setDesNode, holdTime);
            scheduleOnce(&StoreMallCell::noteLongPress, longPress);
            return true;
        }
        if (column.canBuy() && isTouchInside(column.buySpr, touch)) {
            column.buySpr->setScale(pressedScale);
            return true;
        }
    }
    return false;
}

void StoreMallCell::ccTouchEnded(Touch* touch) {
    // Has to come before the tap is handled, because it would close the description that the tap
    // opens below.
    endPress();
    if (!isTap(touch, tapTolerance)) return;
    for (const Column& column : m_columns) {
        if (!m_isHeld && isTouchOnShown(column.picBG, touch)) return setDesNode(0);
        if (column.canBuy() && isTouchInside(column.buySpr, touch)) return onClickBuyBtn(column.entryId);
    }
}

// Also runs at the start of a touch, on exit and when the tooltip is touched, so it must cope with
// nothing being pressed or shown.
void StoreMallCell::endPress() {
    unschedule(&StoreMallCell::setDesNode);
    unschedule(&StoreMallCell::noteLongPress);
    for (const Column& column : m_columns) column.buySpr->setScale(1);
    m_desNode->setVisible(false);
    if (m_tip) m_tip->removeFromParent();
    m_tip = nullptr;
}

void StoreMallCell::setDesNode(float) {
    if (m_pressedColumn > 1 || m_tip || ScrollView::isMovedAround(this)) return;
    const ToolInfo& item = itemOf(m_columns[m_pressedColumn].entryId);
    if (item.type == ITEM_CHEST && !item.para.empty()) {
        StoreMallCellTip* tip = StoreMallCellTip::create(item.para, item.getName(), 0, TextAlign::Center);
        if (!tip) return;
        // A tooltip for the left column starts at the touch, one for the right column at x 100;
        // placeNear then fits it into the window.
        tip->placeNear(Point(m_pressedColumn == 0 ? m_touchStart.x : rightTipX, m_touchStart.y));
        tip->setModelLayerTouchCallback([this](Touch*) { endPress(); });
        scenes()->getCurrentLayerByLevel(tipLevel)->addChild(tip);
        m_tip = tip;
        return;
    }
    m_desNode->setVisible(true);
    m_desNode->setPositionX(descriptionX[m_pressedColumn]);
    m_desName->setString(item.getName());
    m_desLabel->setString(lang(item.description));
}

// Buying an item

void StoreMallCell::onClickBuyBtn(int entryId) {
    if (m_isPending) return;
    // The entry id is captured by value, because setData may give the row other entries while the
    // dialog is open.
    Callback* buy =
        Callback::create([this, entryId](Object* count) { onBuyTool(entryId, static_cast<Integer*>(count)->intValue()); }, this);
    StoreBuyConfirmDialog* dialog = StoreBuyConfirmDialog::create(entryId, buy);
    if (dialog) dialog->showSliderBar();
}

void StoreMallCell::onBuyTool(int entryId, int count) {
    const Outcome answered = Outcome(this).raising(m_isPending).granted(&StoreMallCell::onRetBuyTool);
    // The sale is checked at this point, not when the dialog opened, so a purchase confirmed after
    // the sale has ended goes the ordinary way. Hot purchases name the item, ordinary ones the
    // shop entry.
    if (isOnHotSale(itemOf(entryId))) {
        items()->buyHotTool(itemOf(entryId).itemId, count, answered, 0, "StoreMall");
        return;
    }
    items()->buy(entryId, count, answered, "StoreMall");
}

void StoreMallCell::onRetBuyTool() {
    // Both columns are redrawn, since hotNum belongs to the item and both entries may refer to the
    // same one. An empty column returns at once.
    for (Column& column : m_columns) column.showHotSale();
    post("buy.confirm.ok");
}

}
