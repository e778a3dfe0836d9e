/*
 * Turns touches on the world map into actions along two paths. Taps on HUD controls pass through
 * ccTouchBegan and ccTouchEnded and open a view or move the map home; taps on the land pass
 * through onSingleTouchBegin, which stores a tile in m_state, and onSingleTouchEnd, which opens
 * the panel for that stored tile. Both paths do nothing while the minimap is shown.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/world/MinimapView.h"
#include "Classes/view/popup/world/favorites/FavoriteList.h"
#include "Classes/view/popup/world/favorites/MoveToView.h"

namespace game {

namespace {
constexpr int fullScreenLevel = 2;
constexpr float smallestStoredZoom = 0.2f;

bool isOn(const Node* control, const Touch* touch) { return control->isShown() && isTouchInside(control, touch); }
bool isOnMinimapButton(const Touch* touch) {
    return isOn(hud()->m_miniBG, touch) || isOn(hud()->m_worldMapBtnLabel->getFontControl(), touch);
}
bool isOnFavoritesButton(const Touch* touch) {
    return isOn(hud()->m_faveBG, touch) || isOn(hud()->m_worldColectBtnLabel->getFontControl(), touch);
}
}

bool WorldMapView::isMiniMapModel() const {
    const Layer* views = scenes()->findLayerByLevel(fullScreenLevel);
    return views && views->getChildByTag(MinimapView::popupTag);
}

// Taps on the map's buttons in the HUD

bool WorldMapView::ccTouchBegan(Touch* touch) {
    if (isMiniMapModel() || !UIComponent::exists()) return false;
    return isOnMinimapButton(touch) || isOn(hud()->m_directionBg, touch) || isOn(hud()->m_coordBG, touch) || isOnFavoritesButton(touch) ||
           isOn(hud()->m_goHomeBtn, touch);
}

// Tests the controls again where the finger lifts, so a touch that slid off a button does nothing.
// The first match wins if controls overlap.
void WorldMapView::ccTouchEnded(Touch* touch) {
    if (isMiniMapModel() || !UIComponent::exists()) return;
    if (isOnMinimapButton(touch)) {
        playTapSound();
        openMinimap();
    } else if (isOn(hud()->m_directionBg, touch)) {
        playTapSound();
        goHome();
        m_state->viewport->setForceStopScroll(false);
        post("guide_index_change", String::create("WL_myempire"));
    } else if (isOn(hud()->m_coordBG, touch)) {
        playTapSound();
        popups()->addPopupView(MoveToView::create());
    } else if (isOnFavoritesButton(touch)) {
        popups()->openPage(FavoriteList::create());
    } else if (isOn(hud()->m_goHomeBtn, touch)) {
        goHome();
    }
}

void WorldMapView::openMinimap() {
    const PlayerInfo& player = data()->playerInfo;
    // A negative server id means that there is none to compare. With source server 3 and current
    // server 7 the map asks for the player's tile on server 3; with source server -1 the minimap
    // opens.
    const bool fightsAbroad = player.crossFightSrcServerId >= 0 && player.currentServerId >= 0;
    if (fightsAbroad && player.currentServerId != player.crossFightSrcServerId) {
        askForTiles(player.crossFightSrcServerId, player.srcServerPointId);
        return;
    }
    popups()->openPage(MinimapView::create());
    m_state->layers.popups->removeAllChildren();
    followedMarch.clear();
    removeWorldPopup(-1);
}

// Touches on the land

void WorldMapView::onSingleTouchBegin(Point position) {
    // Reset before the check, so that a touch that begins under the minimap does not keep the tile
    // of the previous tap.
    m_state->touchedTile = 0;
    if (isMiniMapModel()) return;
    onShowAAreaLb(true);
    m_state->touchedTile = WorldController::getIndexByPoint(DynamicTiledMap::getNewViewPointByViewPoint(position));
}

void WorldMapView::onSingleTouchEnd(Point position) {
    // While the tutorial prevents scrolling, the viewport reports only the end of a tap, so handle its beginning now.
    if (m_state->viewport->getForceStopScroll()) onSingleTouchBegin(position);
    if (isTouchLocked || isMiniMapModel()) return;
    onShowAAreaLb(false);
    // The tile comes from the beginning of the touch, not from where the finger lifted.
    if (isVisible()) doTilePanelOpen(m_state->touchedTile);
}

void WorldMapView::onEndScroll(Point) { onShowAAreaLb(false); }

// A scale of 0.15 is stored as 1, while exactly 0.2 is kept.
void WorldMapView::onEndZoom(float scale) { world()->currentZoom = scale < smallestStoredZoom ? 1 : scale; }

}
