/*
 * Turns a tapped tile into a place for the city, checks that place and orders the move. `init`
 * finds the anchor, the grid point between the four tiles to cover, and everything later works
 * with it: `reDraw` checks its four neighbours, and `makeOrder` sends it. A tap on the move button
 * runs through `doClick` and `confirmMove` to a dialog, whose answer calls `useTool` or
 * `confirmBuy`. These hand the order to `doWhenHasItem` or `doWhenUseMoney`, which subclasses
 * replace to send it elsewhere.
 */
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/moving/CrossServerMoveCityPopUpView.h"
#include "Classes/view/popup/world/moving/PlacementView.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int lastNewcomerLevel = 6;
constexpr Size buttonSize{114, 42};
constexpr float buttonOffset = 72;

std::string terrainOf(Point cell) { return world()->tileAt(DynamicTiledMap::indexOfCell(cell)).terrainType; }
}

bool MoveCityPopUpView::init(int index) {
    // This must come first: it fails without a world map, and the lines below use the map node
    // unchecked.
    if (!initFrame(fourTiles)) return false;
    // Keep the tapped tile as well, because `getReopening` needs it: `anchorOf` is not stable on
    // its own result. Tile (1, 2) as an anchor would become (0, 2) if it were converted again.
    m_tileIndex = index;
    m_anchor = anchorOf(index);
    // Calculate the position from the map node only: the scene around it may still be animated.
    const Point middle = getMapNode()->getPosition() + DynamicTiledMap::positionOfTile(m_anchor) * getMapNode()->getScale();
    // The frame's position is its lower left corner, so go back from the centre by half the scaled
    // size: at map scale 0.5, by (128, 72).
    m_moveNode->setPosition(middle - Point(fourTiles.width / 2, fourTiles.height / 2) * m_moveNode->getScale());
    drawQuarters(buildings()->getMainCityLv(), OfficeInfo::isKings(player().officer), -1);
    addControls();
    // Call this last, because it enables or disables the move button, which `addControls` creates.
    refreshShowNode(false);
    return true;
}

void MoveCityPopUpView::open(int index, const std::string& mailUid) {
    MoveCityPopUpView* view = player().isInSelfServer() ? create(index) : CrossServerMoveCityPopUpView::create(index);
    if (view) view->addMailUid(mailUid);
    popups()->addPopupView(view);
}

std::function<void()> MoveCityPopUpView::getReopening() const {
    // Capture copies instead of `this`, because the view may be gone when the function runs. The
    // index means another place in another kingdom, so nothing opens after a change of kingdom.
    return [index = m_tileIndex, mailUid = m_mailUid, kingdom = m_kingdom] {
        if (player().currentServerId == kingdom) open(index, mailUid);
    };
}

void MoveCityPopUpView::addControls() {
    const Point middle(fourTiles.width / 2, 0), move = middle + Point(buttonOffset, 0);
    placePlate(m_controls, "toumingdi.png", middle + Point(0, 18), {290, 100});
    m_cancelBtn = addButton("anniu_jujue.png", buttonSize, middle - Point(buttonOffset, 0));
    m_cancelBtn->addTarget(this, &MoveCityPopUpView::onCancelClick, ControlEventTouchUpInside);
    m_moveBtn = addButton("anniu_baocun.png", buttonSize, move);
    m_moveBtn->addTarget(this, &MoveCityPopUpView::onMoveCityClick, ControlEventTouchUpInside);
    setRowOfTitles({{m_cancelBtn, lang(texts::cancelButton)}, {m_moveBtn, lang(texts::moveCityHere)}});
    // With an item in stock the price is one item, otherwise the gold that one item costs.
    const bool hasItem = getItemNum() > 0;
    m_priceNode = Node::create();
    m_controls->addChild(m_priceNode);
    Sprite* icon = placeSprite(m_priceNode, hasItem ? CCCommonUtils::getIcon(CC_ITOA(getMoveItemId())) : "coin.png", move + Point(-30, 43));
    CCCommonUtils::setSpriteMaxSize(icon, 38);
    placeLabel(m_priceNode, CC_CMDITOA(hasItem ? 1 : CCCommonUtils::getGoldBuyItem(getMoveItemId())), move + Point(-8, 41), 22, WHITE, 0);
    m_refusal = placeLabel(m_controls, lang(texts::locationIsBlocked), middle + Point(0, 43), 20, WHITE);
    m_refusal->setVisible(false);
}

void MoveCityPopUpView::onEnter() {
    PlacementView::onEnter();
    news()->addObserver(this, &MoveCityPopUpView::changeViewCloseCallBack, "msg_change_pop_layer_close_other");
    showHud(HudWorld);
}

// Checking the place for the city

int MoveCityPopUpView::anchorOf(int index) {
    // The four tiles around an anchor all lead to it. For the anchor (1, 2): (1, 1) has the sum 2
    // and an odd x, so it goes one row on; (1, 3) has the sum 4 and goes one row back; (0, 2) goes
    // one column on, and (2, 2) one column back.
    constexpr int row = WorldController::mapWidth;
    const int x = index % row, y = index / row;
    if (x % 2 != y % 2) return index - 1;
    const int step = x % 2 ? row : 1;
    return (x + y) % 4 == 2 ? index + step : index - step;
}

// Level 6 still counts as new, level 7 does not.
bool MoveCityPopUpView::isNewcomer() { return buildings()->getMainCityLv() <= lastNewcomerLevel; }

bool MoveCityPopUpView::refuseNewcomer(int index) {
    if (!isNewcomer() || !WorldController::isInFresherForbidenArea(index)) return false;
    CCCommonUtils::flyText(lang(player().isInSelfServer() ? texts::kingdomHeartNeedsCastleLevel : texts::newcomersCannotSettleHere));
    return true;
}

// Runs after the frame has settled and whenever the map data changes, so the button follows the
// current state of the tiles.
void MoveCityPopUpView::reDraw() {
    std::vector<Point> cells;
    for (const Point step : {Point(0, -1), Point(0, 1), Point(1, 0), Point(-1, 0)})
        cells.push_back(DynamicTiledMap::getTilePointByNewViewPoint(WorldController::getPointByIndex(m_anchor) + step));
    // The order matters: the terrain comparison reads the tiles without a range check, so it may
    // run only after all four have passed `isCanRelocationTile`.
    const bool isFree = std::all_of(cells.begin(), cells.end(), isCanRelocationTile) && isInRelicAndNormalBlock(cells);
    m_moveBtn->setEnabled(isFree);
    m_priceNode->setVisible(isFree);
    m_refusal->setVisible(!isFree);
}

bool MoveCityPopUpView::isCanRelocationTile(Point cell) {
    // Leave out the border cells before the lookup below: x may be 1 to `columns` - 3, and y 1 to
    // `rows` - 3.
    if (cell.x < 1 || cell.x >= DynamicTiledMap::columns - 2 || cell.y < 1 || cell.y >= DynamicTiledMap::rows - 2) return false;
    return world()->tileAt(DynamicTiledMap::indexOfCell(cell)).type == OriginTile && terrainOf(cell) != "stop";
}

bool MoveCityPopUpView::isInRelicAndNormalBlock(const std::vector<Point>& cells) {
    const auto isNeutral = [](Point cell) { return terrainOf(cell) == "neutrally"; };
    // A city may not straddle the border of neutral land: four neutral tiles or none are accepted,
    // but two of four are refused.
    return std::all_of(cells.begin(), cells.end(), isNeutral) || std::none_of(cells.begin(), cells.end(), isNeutral);
}

// Moving the city

int MoveCityPopUpView::getItemNum() const {
    // Clamp each count on its own, so that a negative one does not reduce the other: -1 and 2 give
    // 2.
    return std::max(0, toolInfo(getFreeMoveItemId()).getCNT()) + std::max(0, toolInfo(getMoveItemId()).getCNT());
}

// Spends the free item first. With neither in stock this still returns the other id, so callers
// check `getItemNum` before.
int MoveCityPopUpView::itemToUse() const { return toolInfo(getFreeMoveItemId()).getCNT() > 0 ? getFreeMoveItemId() : getMoveItemId(); }

void MoveCityPopUpView::onMoveCityClick(Object*, ControlEvent) { doClick(); }

void MoveCityPopUpView::doClick(Object*) {
    // The newcomer check comes second because it shows a message, which would be out of place if
    // the tile is refused anyway.
    if (world()->isCityCanSettle(WorldController::getPointByIndex(m_anchor)) && !refuseNewcomer(m_anchor)) confirmMove();
}

void MoveCityPopUpView::confirmMove() {
    // An item in stock wins over gold. Gold equal to the price is enough: only less leads to the
    // payment hint.
    const int price = CCCommonUtils::getGoldBuyItem(getMoveItemId());
    if (getItemNum() > 0)
        YesNoDialog::show(lang(texts::askToUseMoveItem, toolInfo(itemToUse()).getName()),
                          Callback::create(this, &MoveCityPopUpView::useTool));
    else if (player().gold < price)
        YesNoDialog::gotoPayTips();
    else
        YesNoDialog::showButtonAndGold(lang(texts::askToBuyThisItem), Callback::create(this, &MoveCityPopUpView::confirmBuy),
                                       lang(texts::buyAndUse), price);
}

Dictionary* MoveCityPopUpView::makeOrder() const {
    Dictionary* order = rowOf({{"point", m_anchor}, {"kingdom", m_kingdom}});
    // The mail is named only if an invitation opened the view.
    if (!m_mailUid.empty()) fill(order, {{"mailUid", m_mailUid}});
    return order;
}

void MoveCityPopUpView::useTool() {
    m_isRequesting = false;
    // Count again, because the stock may have changed while the dialog was open. The item is also
    // chosen anew here, not taken from the dialog.
    if (!getItemNum()) return;
    Dictionary* order = makeOrder();
    fill(order, {{"goodsId", itemToUse()}});
    doWhenHasItem(order);
}

void MoveCityPopUpView::confirmBuy() {
    // While this is set, `ccTouchBegan` ignores new touches on the frame.
    m_isRequesting = true;
    doWhenUseMoney(makeOrder());
}

void MoveCityPopUpView::doWhenHasItem(Dictionary* order) {
    WorldMapView::doAfterCityMove(order);
    closeSelf();
}

void MoveCityPopUpView::doWhenUseMoney(Dictionary* order) {
    request::moveCityForGold(order->intForKey("point"));
    closeSelf();
}

}
