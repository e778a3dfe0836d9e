/*
 * Answers taps on the map and manages the popups that belong to tiles. doTilePanelOpen filters the
 * tap, chooses a dialog by tile type and highlights the tile. From then on isOpeningPopup blocks
 * further taps, until a popup is added, the highlight is removed or its first pulse ends. Popups
 * go to one of three places: the map's own popup layer, the layer for the popup at a tile, which
 * holds one at a time, or the general popup controller.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/throne/ThroneTile.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"
#include "Classes/view/popup/world/tiles/BlankTile.h"
#include "Classes/view/popup/world/tiles/PlayerTile.h"
#include "Classes/view/popup/world/tiles/ResourceTile.h"
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"

namespace game {

namespace {
// One tag serves all highlights, so removeTouchEffect needs no pointer. This relies on
// addHighlight removing the old highlight before it adds another.
constexpr int highlightTag = 2000000, highlightZ = 9, pulseOpacity = 128;
constexpr float pulseTime = 0.5f;

bool tutorialAllows(const WorldCityInfo& tile) {
    const std::string area = guide()->isInTutorial() ? CCCommonUtils::getPropById(guide()->getCurrentId(), "area") : "";
    // Outside the tutorial the area is empty and every tile passes. WL_monster admits monsters
    // only, WL_food resource fields only, and any other area admits everything.
    return area == "WL_monster" ? tile.type == FieldMonsterTile : area != "WL_food" || tile.type == ResourceFieldTile;
}

/// Returns whether the player's castle is large enough to gather this resource; otherwise shows the required level.
bool mayGather(int resourceType) {
    const auto resource = static_cast<ResourceType>(resourceType);
    if (buildings()->isUnlocked(resource)) return true;
    showHint(lang(texts::gatheringNeedsCastleLevel, CC_ITOA(buildings()->levelFor(resource)),
                  CCCommonUtils::getWorldResourceProductByType(resourceType)));
    return false;
}

// In peace the throne opens only if it has an owner; during the war it opens without one.
bool isThroneOpen(const WorldCityInfo& front) {
    // After the view has moved away and back, the front tile's data may be missing until the server's answer arrives.
    return front.type == ThroneSeatTile && (world()->getThroneWarState() == WorldActivityInfo::Begun || !front.owner.empty());
}

BaseTileInfo* uppermostDialogIn(const Node* layer) {
    BaseTileInfo* uppermost = nullptr;
    // The loop runs to the end on purpose: later children lie above earlier ones, so the last
    // match is the uppermost dialog.
    for (Node* popup : layer->getChildren())
        if (auto* dialog = dynamic_cast<BaseTileInfo*>(popup)) uppermost = dialog;
    return uppermost;
}
}

// Taps on a tile

void WorldMapView::doTilePanelOpen(int index) {
    // removeWorldPopup must stay last, because it closes the open tile popup. A tap that is
    // invalid or blocked must not reach it. If it returns true, the tap has served to close that
    // popup and opens nothing.
    if (!ways::isTile(index) || m_state->isOpeningPopup || removeWorldPopup(index)) return;
    WorldCityInfo* tile = world()->findTile(index);
    if (!tile || !m_state->movingCities.empty() || !tutorialAllows(*tile)) return;
    doDelBatchItem(GuideArrowTag, index);
    // forgetFarTiles spares records with this main index, so the opened tile stays known when the
    // view moves away.
    m_state->openedTile = tile->mainIndex();
    switch (tile->type) {
        case OriginTile:
            playSound("world_space");
            BlankTile::create(*tile);
            return startPulse(*tile);
        case CityTile:
        case CampTile:
            playSound(tile->type == CityTile ? "city_castle" : "world_space");
            PlayerTile::create(*tile);
            return startPulse(*tile);
        case ResourceFieldTile: return openResourceTile(*tile);
        case FieldMonsterTile: return openMonsterTile(*tile);
        case ThroneSeatTile: {
            playSound("city_castle");
            // takeTile stores the server's data in the front tile; the other parts get only type,
            // parent and picture. A tap on any part must therefore use the front tile's record.
            WorldCityInfo& front = world()->tileAt(ways::frontTileOf(tile->parentCityIndex));
            if (!isThroneOpen(front)) return;
            ThroneTile::create(front);
            return startPulse(*tile);
        }
    }
}

void WorldMapView::openResourceTile(WorldCityInfo& tile) {
    constexpr const char* sounds[] = {"city_wood", "city_farm", "city_iron", "city_mithril", "city_iron", "city_iron"};
    // The sound is chosen by resource type, so type 3 plays city_mithril. Types outside the list,
    // including negative ones, stay silent.
    if (static_cast<unsigned>(tile.resourceType) < std::size(sounds)) playSound(sounds[tile.resourceType]);
    if (!mayGather(tile.resourceType)) return;
    // In another kingdom the field is highlighted, but no dialog opens. The end of the first pulse
    // then allows taps again.
    if (data()->playerInfo.isInSelfServer()) ResourceTile::create(tile);
    startPulse(tile);
}

void WorldMapView::openMonsterTile(WorldCityInfo& tile) {
    if (dynamic_cast<WildMonsterPopUp*>(popups()->getCurrentPopupView())) return;
    playSound("world_monster");
    const auto open = popups()->whileHere([this](Object* popup) { addPopupView1(popup); });
    // The popup is created now but shown only after the fade, so the callback holds a reference
    // that keeps it alive meanwhile. Taps are allowed again before open is called and do not
    // depend on what it does.
    const auto opens = [this, open, popup = Ref<Object>(WildMonsterPopUp::create(tile))](Object*) {
        updateClickState();
        open(popup);
    };
    // The popup waits for an action of the highlight itself. If the highlight is removed during
    // this half second, the action ends with it and the popup does not open.
    addHighlight(tile)->runAction(Sequence::create(FadeOut::create(pulseTime), Callback::create(opens, this), RemoveSelf::create()));
}

// Highlight of the tapped tile

Sprite* WorldMapView::addHighlight(const WorldCityInfo& tile) {
    // This must come before the lock is set, because removing the old highlight releases the lock.
    removeTouchEffect();
    m_state->isOpeningPopup = true;
    m_state->highlightedTile = tile.mainIndex();
    Sprite* highlight = CCLoadSprite::createSprite("world_tile_white.png");
    // The throne is four tiles wide and a city two. With a tile of 256 points and an image of 128,
    // a city's highlight gets the scale 2 * 256 / 128 = 4.
    const int tilesWide = tile.type == ThroneSeatTile ? 4 : tile.parentCityIndex != -1 ? 2 : 1;
    highlight->setScale(tilesWide * DynamicTiledMap::tileSize.width / highlight->getContentSize().width);
    highlight->setPosition(DynamicTiledMap::positionOfTile(tile.mainIndex()));
    m_state->layers.marchLayer->addChild(highlight, highlightZ, highlightTag);
    return highlight;
}

void WorldMapView::startPulse(const WorldCityInfo& tile) {
    Sprite* highlight = addHighlight(tile);
    highlight->setOpacity(0);
    // One cycle lasts a second, so taps are blocked for at most that long. Later cycles repeat the
    // call without effect unless the lock has been set again.
    highlight->runAction(RepeatForever::create(Sequence::create(FadeTo::create(pulseTime, pulseOpacity), FadeTo::create(pulseTime, 0),
                                                                Callback::createWeak(this, &WorldMapView::updateClickState))));
}

void WorldMapView::updateClickState() { m_state->isOpeningPopup = false; }

void WorldMapView::removeTouchEffect() {
    m_state->layers.marchLayer->removeChildByTag(highlightTag);
    // Allow taps again. They are blocked until the first pulse of the highlight ends, which a removed highlight never reaches.
    updateClickState();
}

void WorldMapView::removeTouchEffectFrom(int mainIndex) {
    // The highlight may have moved to another tile meanwhile, which then keeps it.
    if (mainIndex == m_state->highlightedTile) removeTouchEffect();
}

// Opening and closing of tile popups

void WorldMapView::addPopupView(Node* popup) {
    updateClickState();
    if (auto* dialog = dynamic_cast<PopupBaseView*>(popup)) dialog->fitIntoWindow();
    m_state->layers.popups->addChild(popup);
}

void WorldMapView::addPopupView1(Object* popup) {
    updateClickState();
    popups()->addPopupView(dynamic_cast<PopupBaseView*>(popup));
}

void WorldMapView::addPopupView2(Object* popup) {
    updateClickState();
    popups()->openPage(dynamic_cast<PopupBaseView*>(popup));
}

Point WorldMapView::popupPlaceOf(const WorldCityInfo& tile) {
    // This is half the height of a tile. Added to the middle of a city's front tile, it gives the
    // point where its four tiles meet.
    constexpr Point lift{0, 72};
    if (tile.parentCityIndex == -1) return DynamicTiledMap::positionOfTile(tile.cityIndex);
    return DynamicTiledMap::positionOfTile(tile.type == CityTile ? ways::frontTileOf(tile.parentCityIndex) : tile.parentCityIndex) + lift;
}

void WorldMapView::addPopupView3(NewBaseTileInfo* popup) {
    updateClickState();
    // Clearing the layer first keeps at most one tile popup open, which getTilePopup relies on
    // when it returns the first match.
    m_state->layers.tilePopups->removeAllChildren();
    popup->resetPos(popupPlaceOf(popup->tile()));
    m_state->layers.tilePopups->addChild(popup, 0, static_cast<int>(popup->tile().cityIndex));
}

// The new dialog takes the place of both the tile popup and the highlight.
void WorldMapView::addPopupView4(Node* popup) {
    addPopupView(popup);
    m_state->layers.tilePopups->removeAllChildren();
    removeTouchEffect();
}

NewBaseTileInfo* WorldMapView::getTilePopup() const {
    for (Node* popup : m_state->layers.tilePopups->getChildren())
        if (auto* ring = dynamic_cast<NewBaseTileInfo*>(popup)) return ring;
    return nullptr;
}

bool WorldMapView::closeTileDialog() {
    BaseTileInfo* uppermost = uppermostDialogIn(m_state->layers.popups);
    if (uppermost) uppermost->closeThis();
    return uppermost != nullptr;
}

// This may be called while no map is shown, and then returns false.
bool WorldMapView::hasTileDialog() { return instance() && uppermostDialogIn(instance()->m_state->layers.popups); }

bool WorldMapView::removeWorldPopup(int index) {
    if (!getTilePopup()) return false;
    getTilePopup()->closeThis();
    const WorldCityInfo* tile = world()->findTile(index);
    // A tap on empty or unknown land only closes the popup. A tap on anything else closes it and
    // goes on to open the new tile.
    return !tile || tile->type == OriginTile;
}

}
