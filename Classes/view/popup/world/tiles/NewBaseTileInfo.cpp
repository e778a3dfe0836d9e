/*
 * Runs a menu of six button slots that sits on the map beside a tile. init loads the layout and
 * starts the fade-in with touches off; a subclass then creates the buttons with setButtonCount,
 * fills slots with offer and calls addToParent. When the fade-in ends, onOpened scrolls the map if
 * the HUD would cover the menu, and touches come on after that. Meanwhile keepSize runs every
 * frame, correcting the scale and closing the menu if the tile has changed. closeThis fades the
 * menu out, and closeImmediately removes it.
 */
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int iconTag = 1, iconZ = 1, buttonPriority = 3;
/// The button covers its round image and the plate with its caption below. It ends just above the next button.
constexpr Size buttonSize{160, 143};
constexpr Point buttonPlace{0, -9.5f};
constexpr float iconSide = 76, plateMargins = 100, favoriteGap = 25, leastScale = 0.7f;
constexpr Color3 disabledTint{166, 166, 166};
constexpr const char* favoriteRemoved = "WorldFavoDelSuccess";

/// The space that the HUD covers at the edges of the window. In another kingdom, its name is shown above the lower part.
constexpr float hudSide = 96, hudTop = 185, hudBottom = 215, kingdomName = 54;
/// The map does not scroll by less than `leastGlide`: up to that, the HUD covers only the rim of the plate, not its text.
constexpr float slotReach = 64, leastGlide = 10, glideSeconds = 0.25f;

/// Returns the smallest shift that brings the range between the two limits, or centres it if it is too long.
float wayBetween(float from, float to, float lowest, float highest) {
    // With limits 96 and 544, a range from 50 to 300 gives least 46 and most 244, so it shifts by
    // 46. A range from 0 to 500 is too long: least 96 exceeds most 44, and the shift of 70 centres
    // it. The comparison also protects std::clamp, whose lower bound must not exceed its upper
    // one.
    const float least = lowest - from, most = highest - to;
    return least > most ? (least + most) / 2 : std::clamp(0.0f, least, most);
}

}

// The type and owner are copied so that hasChanged can compare them with the tile's later state.
NewBaseTileInfo::NewBaseTileInfo(const WorldCityInfo& tile, bool isLarge)
    : TilePopup(tile), m_isLarge(isLarge), m_mainIndex(tile.mainIndex()), m_type(tile.type), m_owner(tile.owner) {}

bool NewBaseTileInfo::init(bool) {
    if (!PopupBaseView::init()) return false;
    // Without the modal layer, the map below the menu still receives touches.
    removeModelLayer();
    m_root = CCBLoadFile(m_isLarge ? "WorldTilePopUp" : "WorldTilePopUpSmall", this, this);
    if (!m_root) return false;
    setContentSize(m_root->getContentSize());
    m_addBtn->setTouchPriority(buttonPriority);
    // The place comes first: it positions the favourites button from the text's position, which
    // showFavoriteButton may then shift by 15.
    showPlace();
    showFavoriteButton();
    // No slot buttons exist yet. setButtonCount reads the flag stored here, so buttons created
    // during the fade-in start disabled too.
    takeTouches(false);
    getAnimationManager()->setAnimationCompletedCallback(this, &NewBaseTileInfo::onOpened);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
    return true;
}

void NewBaseTileInfo::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_iconNode, m_title, m_tilePoint, m_infoBG, m_nameAndAlliance, m_nameNode, m_addNode, m_addBtn, m_resourceNode);
    layout.members("m_node", m_nodes).members("m_btnNode", m_btnNodes).members("m_btnNodeBg", m_btnNodeBgs);
    layout.members("m_nameText", m_nameTexts);
    layout.selector("keyPressedBtnFavorite", this, &NewBaseTileInfo::keyPressedBtnFavorite);
}

void NewBaseTileInfo::onEnter() {
    PopupBaseView::onEnter();
    // If the tile is removed from the favourites while the menu is open, the button to add it
    // comes back.
    news()->addObserver(this, &NewBaseTileInfo::showFavoriteButton, favoriteRemoved);
    listen(this, 1, true);
    // The direct call sets the right scale on entry instead of waiting for the first scheduled
    // call. An interval of 0 means every frame.
    keepSize(0);
    schedule(&NewBaseTileInfo::keepSize, 0);
}

bool NewBaseTileInfo::hasChanged() const {
    const bool isLords = m_type == CityTile || m_type == CampTile || m_type == ThroneSeatTile;
    return tile().type != m_type || (isLords && tile().owner != m_owner);
}

void NewBaseTileInfo::keepSize(float) {
    const WorldMapView* map = WorldMapView::instance();
    // A menu that the map no longer treats as its current one is left as it is.
    if (!map || map->getTilePopup() != this) return;
    // There is no return here, so the menu keeps its size while it fades out. Repeated calls in
    // later frames do nothing, because closeThis acts once.
    if (hasChanged()) closeThis();
    const float zoom = map->getMap()->getScale();
    // Dividing by the zoom cancels the map's own scaling, so the menu appears at the zoom level
    // limited to 0.7 to 1. At zoom 0.5 the root gets 1.4 and appears at 0.7; at zoom 2 it gets 0.5
    // and appears at 1.
    m_root->setScale(std::clamp(zoom, leastScale, 1.0f) / zoom);
}

void NewBaseTileInfo::onExit() {
    unlisten(this);
    PopupBaseView::onExit();
}

bool NewBaseTileInfo::isAlive() const { return getParent() && WorldMapView::instance() && world()->isClockSet(); }

std::function<void(Object*)> NewBaseTileInfo::whileOpen(std::function<void()> act) {
    // The weak pointer lets the menu be destroyed while an answer is pending. isClosing is tested
    // as well, because a menu that is fading out still has a parent and counts as alive.
    return popups()->whileHere([menu = Weak<NewBaseTileInfo>(this), act = std::move(act)](Object*) {
        if (menu && menu->isAlive() && !menu->isClosing()) act();
    });
}

// The plate with the tile's position

void NewBaseTileInfo::showPlace() {
    const Point point = WorldController::getPointByIndex(tile().mainIndex());
    const std::string kingdom = player().isInSelfServer() ? "" : "K:" + CC_ITOA(player().currentServerId) + ", ";
    m_tilePoint->setString(kingdom + "X:" + CC_ITOA(static_cast<int>(point.x)) + ", Y:" + CC_ITOA(static_cast<int>(point.y)));
    Size plate = m_infoBG->getContentSize();
    // The plate can grow but not shrink: a text 200 wide needs 300, and a plate that is already
    // wider keeps its width.
    plate.width = std::max(plate.width, drawnWidth(m_tilePoint) + plateMargins);
    // Without a title, the position moves up by 10 and the plate becomes 10 shorter.
    if (tile().type != ResourceFieldTile) {
        m_title->setVisible(false);
        m_tilePoint->setFontSize(20);
        m_tilePoint->setPositionY(m_tilePoint->getPositionY() + 10);
        plate.height -= 10;
    }
    m_infoBG->setContentSize(plate);
    // Keeps the button at least 25 to the right of the text's edge. For a text 180 wide centred at
    // 0, that is 90 + 25 = 115; a button already further right stays there.
    m_addNode->setPositionX(std::max(m_addNode->getPositionX(), m_tilePoint->getPositionX() + drawnWidth(m_tilePoint) / 2 + favoriteGap));
}

void NewBaseTileInfo::showFavoriteButton(Object*) {
    const bool isOffered = !isFavorite() && player().isInSelfServer();
    // The text moves by 15 only when the visibility really changes. Without this check, repeated
    // notices would push it further each time.
    if (isOffered == m_addNode->isVisible()) return;
    m_addNode->setVisible(isOffered);
    m_tilePoint->setPositionX(m_tilePoint->getPositionX() + (isOffered ? -15 : 15));
}

void NewBaseTileInfo::addNameNode() {
    if (tile().owner.empty()) return;
    m_nameNode->removeAllChildren();
    NineSlice* plate = placePlate(m_nameNode, "name_bg.png", {}, {});
    const CCLabelZD* name = placeLabel(m_nameNode, nameWithAlliance(tile().owner, tile().allianceShortName), {}, 20, WHITE);
    // The plate is created before the label so that it lies behind it, but it can be sized only
    // once the text's width is known: a name 80 wide gives a plate of 120.
    plate->setContentSize(drawnWidth(name) + 40, 36);
}

// Opening and closing the menu

void NewBaseTileInfo::addToParent() {
    if (WorldMapView* map = WorldMapView::instance()) map->addPopupView3(this);
}

void NewBaseTileInfo::takeTouches(bool takes) {
    m_takesTouches = takes;
    for (Button* button : m_buttons) button->setTouchEnabled(takes);
    m_addBtn->setTouchEnabled(takes);
}

std::vector<Rect> NewBaseTileInfo::shownSlots() const {
    std::vector<Rect> slots;
    for (unsigned i = 1; i <= slotCount; ++i) {
        if (getButtonState(i) == ButtonNone) continue;
        // Converting both corners includes the current scale. A slot reaches 64 to each side, so
        // at a scale of 0.7 on the screen its area is 89.6 wide.
        const Point from = getNode(i)->convertToWorldSpace({-slotReach, -slotReach});
        const Point to = getNode(i)->convertToWorldSpace({slotReach, slotReach});
        slots.push_back({from, {to.x - from.x, to.y - from.y}});
    }
    return slots;
}

Point NewBaseTileInfo::wayIntoView() const {
    const Size window = windowSize(), plate = m_infoBG->getContentSize();
    // In another kingdom the lower limit rises from 215 to 269, to leave room for the kingdom's
    // name.
    const float bottom = player().isInSelfServer() ? hudBottom : hudBottom + kingdomName;
    const std::vector<Rect> slots = shownSlots();
    Point low = m_infoBG->convertToWorldSpace({}), high = m_infoBG->convertToWorldSpace({plate.width, plate.height});
    // Starts at the top of the window so that any visible slot on the screen lowers it.
    float lowestSlot = window.height;
    for (const Rect& slot : slots) {
        low = {std::min(low.x, slot.getMinX()), std::min(low.y, slot.getMinY())};
        high = {std::max(high.x, slot.getMaxX()), std::max(high.y, slot.getMaxY())};
        lowestSlot = std::min(lowestSlot, slot.getMinY());
    }
    Point way(wayBetween(low.x, high.x, hudSide, window.width - hudSide), wayBetween(low.y, high.y, bottom, window.height - hudTop));
    // If the HUD's list of marches would cover a button, move the menu to the right of the list. A menu that is too wide for that moves
    // below the list; the plate with the tile's position may then be hidden behind the HUD.
    const Rect marches = UIComponent::exists() ? hud()->getMarchRows() : Rect();
    // Each slot is tested with the shift found so far, including changes made for earlier slots.
    for (const Rect& slot : slots) {
        if (!Rect(slot.origin + way, slot.size).intersectsRect(marches)) continue;
        // This is measured from the slot's unshifted position, so it competes with way.x rather
        // than adding to it. If the list ends at x 200 and the slot starts at 150, the shift is at
        // least 50. When moving down instead, the lower limit wins: -60 to clear the list but -35
        // to keep the lowest slot above the HUD gives -35.
        const float aside = marches.getMaxX() - slot.getMinX();
        if (high.x + aside <= window.width - hudSide)
            way.x = std::max(way.x, aside);
        else
            way.y = std::max(marches.getMinY() - slot.getMaxY(), bottom - lowestSlot);
    }
    return way;
}

bool NewBaseTileInfo::bringIntoView() {
    const WorldMapView* map = WorldMapView::instance();
    // During the tutorial the map must not scroll, because the tutorial highlights fixed positions in the window.
    if (!map || map->getTilePopup() != this || guide()->isInTutorial()) return false;
    const Point way = wayIntoView();
    if (way.length() < leastGlide) return false;
    // The menu moves with the map, so shifting the map by this amount shifts the menu equally in
    // the window.
    map->getViewport()->updatePosition(map->getMap()->getPosition() + way, true, glideSeconds);
    return true;
}

void NewBaseTileInfo::onOpened() {
    // Touches wait for the end of the scroll. The menu may start closing during that quarter of a
    // second, which is why onInView checks m_isClosing before enabling them.
    bringIntoView() ? scheduleOnce(&NewBaseTileInfo::onInView, glideSeconds) : onInView();
    getAnimationManager()->runAnimationsForSequenceNamed("Loop");
    post("guide_index_change", String::create("WL_food"));
}

void NewBaseTileInfo::closeThis() {
    // std::exchange returns the old value, so the first call goes on and later ones stop here
    // instead of restarting the fade-out.
    if (std::exchange(m_isClosing, true)) return;
    takeTouches(false);
    // Replaces onOpened as the callback, so closing during the fade-in does not open the menu
    // after all.
    getAnimationManager()->setAnimationCompletedCallback(this, &NewBaseTileInfo::closeImmediately);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

void NewBaseTileInfo::closeImmediately() {
    // Keep the highlight if it belongs to another menu that has already replaced this one, or to another tile that the player has tapped
    // meanwhile: its page opens when the highlight has faded out.
    if (getParent() && WorldMapView::instance()) WorldMapView::instance()->removeTouchEffectFrom(m_mainIndex);
    removeFromParent();
}

// Adding the tile to the favourites

bool NewBaseTileInfo::isFavorite() const { return world()->isInFavorite(tile(), player().currentServerId); }

void NewBaseTileInfo::keyPressedBtnFavorite(Object*, ControlEvent) {
    if (WorldMapView::instance()) {
        playTapSound();
        showOnMap(getFavoriteView());
    }
    closeThis();
}

// Ignores touches while a page covers the map: this menu would receive them before the page does.
bool NewBaseTileInfo::ccTouchBegan(Touch* touch) {
    return m_takesTouches && !popups()->getCurrentPopupView() && isTouchInside(m_addBtn, touch);
}

void NewBaseTileInfo::ccTouchEnded(Touch* touch) {
    // The finger must also be lifted on the button; sliding off it cancels the tap.
    if (!isTouchInside(m_addBtn, touch)) return;
    isFavorite() ? flyHintById(texts::alreadyInFavourites) : keyPressedBtnFavorite(this, ControlEventTouchUpInside);
}

// The buttons around the tile

void NewBaseTileInfo::setButtonCount(unsigned, bool) {
    // Both parameters are ignored: this menu has a fixed set of six slots.
    for (Button* button : m_buttons) button->removeFromParent();
    m_buttons.clear();
    m_states.assign(slotCount, ButtonNone);
    for (unsigned i = 1; i <= slotCount; ++i) {
        Button* button = Button::create();
        // The buttons are silent, so handlers such as those of BlankTile play the tap sound
        // themselves.
        button->setClickSound("");
        button->setTouchPriority(buttonPriority);
        button->setPosition(buttonPlace);
        button->setTouchEnabled(m_takesTouches);
        getNode(i)->setVisible(false);
        // Also clears the icon from an earlier setButtonState, which is not in m_buttons.
        getBtnNode(i)->removeAllChildren();
        // The tag holds the slot number, so a button that has been found can be traced back to its
        // slot.
        getBtnNode(i)->addChild(button, 0, i);
        m_buttons.emplace_back(button);
    }
}

void NewBaseTileInfo::showSlot(unsigned index, TileButtonState state, const std::string& textId) {
    setButtonName(index, lang(textId));
    setButtonState(index, state);
}

void NewBaseTileInfo::offer(unsigned index, TileButtonState state, const std::string& textId) {
    offer(index, state, textId, &NewBaseTileInfo::onClickButton);
}

void NewBaseTileInfo::setButtonName(unsigned index, const std::string& text) {
    // The check matters because getNameText maps an invalid number to slot 6: without it, number 0
    // or 7 would overwrite the caption there.
    if (getButton(index)) getNameText(index)->setFittingString(text, 20, {124, 28});
}

void NewBaseTileInfo::setButtonState(unsigned index, TileButtonState state) {
    Button* button = getButton(index);
    if (!button) return;
    m_states[index - 1] = state;
    getNode(index)->setVisible(true);
    NineSlice* disabled = CCLoadSprite::createScale9Sprite("button_bg02.png");
    disabled->setColor(disabledTint);
    button->setBackgroundSpriteForState(disabled, ControlStateDisabled);
    button->setPreferredSize(buttonSize);
    // The icon gets z-order 1 to lie above the button, which has 0.
    getBtnNode(index)->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(getButtonPic(state)), iconSide, true), iconZ,
                                iconTag);
    const bool isHostile = state == ButtonScout || state == ButtonAttack || state == ButtonRally;
    getBtnNodeBg(index)->setDisplayFrame(CCLoadSprite::getSF(isHostile ? "button_bg02.png" : "button_round.png"));
}

void NewBaseTileInfo::setButtonEnable(unsigned index, bool enabled) {
    // The icon is added by setButtonState, so this has an effect only after that call. The cast
    // skips the button, which is a child of the same node.
    for (Node* child : getBtnNode(index)->getChildren())
        if (auto* icon = dynamic_cast<Sprite*>(child)) CCCommonUtils::setSpriteGray(icon, !enabled);
}

std::string NewBaseTileInfo::getButtonPic(TileButtonState state) {
    if (state == ButtonAppoint) return "icon_appoint.png";
    // The file name contains the state's number, so a state with the value 7 uses
    // tile_pop_icon7.png. ButtonAllianceWars borrows the icon of ButtonInformation.
    return "tile_pop_icon" + CC_ITOA(static_cast<int>(state == ButtonAllianceWars ? ButtonInformation : state)) + ".png";
}

Button* NewBaseTileInfo::findButton(TileButtonState state) const {
    // Converts a position counted from 0 to a slot number counted from 1. If no slot has the
    // state, the search ends at position 6 and asks for button 7, which does not exist, so the
    // result is null.
    return getButton(std::find(m_states.begin(), m_states.end(), state) - m_states.begin() + 1);
}

}
