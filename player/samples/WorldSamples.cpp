/*
 * Registers views that act on a place of the world map. When such an entry is opened, its function
 * picks a tile, mostly through `tileOfType`, which also moves the map there, and hands the tile or
 * its index to the view's `create`. Some samples change shared state on the way: the made-up
 * monster, the kings and banners of the kingdoms and the `FIGHT_OF_KING` record are written into
 * `world()` and not taken back here. The views of alliance sites get a tile built from nothing
 * instead.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/alliance/territory/TerritoryResourceViews.h"
#include "Classes/view/popup/kingdom/rankings/WorldBannerRankView.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/popup/world/moving/CrossServerMoveCityPopUpView.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"
#include "Classes/view/popup/world/moving/TerritoryPlacementViews.h"
#include "Classes/view/popup/world/throne/ThroneTile.h"
#include "Classes/view/popup/world/tiles/BlankTile.h"
#include "Classes/view/popup/world/tiles/PlayerTile.h"
#include "Classes/view/popup/world/tiles/ResourceTile.h"
#include "Classes/view/popup/world/tiles/ResourceTileInfoPopUpView.h"
#include "Classes/view/popup/world/tiles/ScoutInfo.h"
#include "Classes/view/popup/world/tiles/TerritoryTile.h"
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"
#include "Classes/view/popup/world/worldScreens.h"

// View table entries that need a place on the world map.

namespace game {

using namespace worldScreens;

namespace {
/// Returns a tile near the city, of this type if one is loaded. Centres the map on it.
WorldCityInfo& tileOfType(int type) {
    const int home = WorldController::getIndexByPoint(world()->cityPoint);
    // The fallback if no loaded tile fits, and the final choice for `CityTile` and `OriginTile`,
    // which the loop rejects each time. With the city at index 5000, `OriginTile` gives 5003.
    int index = type == CityTile ? ways::frontTileOf(home) : home + 3;
    // Starting from the map's height instead of infinity also sets a limit: a tile that is this
    // far away or farther is not chosen.
    double nearest = WorldController::mapHeight;
    for (const auto& [place, tile] : world()->tiles) {
        const double distance = world()->getDistance(tile);
        // Tiles with an owner are passed over, so a field found here is not taken by a lord. Of
        // two equally distant tiles the first one stays.
        if (type == CityTile || type == OriginTile || tile.type != type || !tile.owner.empty() || distance >= nearest) continue;
        index = static_cast<int>(place);
        nearest = distance;
    }
    WorldCityInfo& tile = world()->tileAt(index);
    // A monster found by the loop already has this type and is left alone. Only the fallback tile
    // is overwritten, so that the monster's view has something to show. Other types get no such
    // replacement: without a loaded field, the caller receives the fallback tile as it is.
    if (type == FieldMonsterTile && tile.type != type)
        tile.setInfo(rowOf({{"i", index}, {"t", type}, {"t1", "700001"}, {"mchp", 1}, {"lifecnt", 2}, {"maxlifecnt", 5}}));
    // Without a map view there is nothing to centre, but the tile is still returned.
    if (WorldMapView* map = WorldMapView::instance()) map->gotoTilePoint(WorldController::getPointByIndex(index), false);
    return tile;
}

// The search never accepts `OriginTile`, so the result depends only on where the city is and not
// on what is loaded.
WorldCityInfo& freeTile() { return tileOfType(OriginTile); }
int freePlace() { return static_cast<int>(freeTile().cityIndex); }

/// Returns the city of another lord that is nearest to the player's own. Any other choice would depend on which parts of the map are
/// loaded. If no other lord's city is loaded, returns the player's own.
WorldCityInfo& cityToScout() {
    // Fetched first for two reasons: its owner tells the player's other tiles from those of
    // strangers, and it is the result if the loop finds nobody. The map is centred here, even if
    // another city is returned.
    WorldCityInfo& home = tileOfType(CityTile);
    WorldCityInfo* nearest = nullptr;
    for (auto& [place, tile] : world()->tiles)
        if (tile.type == CityTile && !tile.owner.empty() && tile.owner != home.owner &&
            (!nearest || world()->getDistance(tile) < world()->getDistance(*nearest)))
            nearest = &tile;
    return nearest ? *nearest : home;
}

/// Shows a field on which soldiers have been gathering for a minute; they continue while the page is closed.
Node* fieldWithGatherers() {
    // Static, so the start is fixed at the first opening, 60 seconds before it. Reopened two
    // minutes later, the page shows three minutes of gathering instead of starting over.
    static const int begun = now() - 60;
    // A copy, so that the invented gathering is not written to the tile on the map.
    WorldCityInfo field = tileOfType(ResourceFieldTile);
    field.gathering = {5000, begun, 4};
    return ResourceTileInfoPopUpView::create(field);
}

// Sends the march from the player's city to the nearest free field, and centres the map on that
// field as a side effect of `tileOfType`.
Node* gathering() {
    return BattleView::create(WorldController::getIndexByPoint(world()->cityPoint), tileOfType(ResourceFieldTile).cityIndex, 0, 0,
                              MethodGather, -1, "", 0);
}

// Builds a tile that is not stored in `world()`, so these views look the same whatever is loaded.
// The caller picks the state; the times are relative to now, with the update due an hour later.
WorldCityInfo allianceSite(int state) {
    WorldCityInfo tile;
    tile.cityIndex = WorldController::getIndexByPoint({310, 305});
    tile.areaOwner.abbr = "IRO";
    tile.territory.state = state;
    tile.territory.totalAmount = 5000000;
    tile.territory.defence = 1200;
    tile.territory.startTime = tile.territory.mineStartTime = now();
    tile.territory.updateTime = now() + 3600;
    return tile;
}

/// Adds kings and banners to the kingdoms, because the server's list contains neither.
Node* bannersOfKings() {
    // The id modulo six picks the banner: kingdom 8 gets index 2, "DE". Kingdoms 0 and 2 share
    // that banner, so the ranking has one with several kings. The loop works on references because
    // the view receives no list from here.
    const char* banners[] = {"DE", "US", "DE", "FR", "UN", "JP"};
    for (ServerListInfo& kingdom : world()->kingdoms) {
        kingdom.kingName = "Aldric";
        kingdom.banner = banners[kingdom.id % std::size(banners)];
    }
    return WorldBannerRankView::create();
}

// Names the flag in the entries below, where a bare `true` would say nothing.
constexpr bool dialog = true;

/// Adds a ring of buttons to the view table. It places itself on the map, so opening it needs no further step.
template <class T>
struct RingEntry : WorldViewEntry<T> {
    // The empty function stands where other entries pass a step such as `showOnMap`.
    RingEntry(const char* name, std::function<Node*()> create) : WorldViewEntry<T>(name, std::move(create), false, [](Node*) {}) {}
};

const RingEntry<BlankTile> s_blank("BlankTile", [] { return BlankTile::create(freeTile()); });
const RingEntry<PlayerTile> s_city("PlayerTile", [] { return PlayerTile::create(tileOfType(CityTile)); });
const RingEntry<ResourceTile> s_field("ResourceTile", [] { return ResourceTile::create(tileOfType(ResourceFieldTile)); });
const RingEntry<TerritoryTile> s_fortress("TerritoryTile", [] { return initialised(new TerritoryTile(freeTile())); });
const RingEntry<TerritoryTowerTile> s_turret("TerritoryTowerTile", [] { return initialised(new TerritoryTowerTile(freeTile())); });
const RingEntry<TerritoryResourceTile> s_mine("TerritoryResourceTile", [] { return initialised(new TerritoryResourceTile(freeTile())); });
// The record has to be in place before the ring is created. Its second time is 50 seconds past and
// its third an hour ahead, which agrees with `Begun`.
const RingEntry<ThroneTile> s_throne("ThroneTile", [] {
    world()->activities[FIGHT_OF_KING] = {now() - 100, now() - 50, now() + 3600, WorldActivityInfo::Begun};
    return ThroneTile::create(freeTile());
});
// Writes the same record as the throne's entry, but with the second time still an hour ahead, to
// agree with `Announced`. Whichever of the two was opened last determines the record.
const RingEntry<TrebuchetTile> s_trebuchet("TrebuchetTile", [] {
    world()->activities[FIGHT_OF_KING] = {now() - 100, now() + 3600, now() + 7200, WorldActivityInfo::Announced};
    return initialised(new TrebuchetTile(freeTile()));
});

// Uses a real city if one is loaded, since `cityToScout` falls back to the player's own.
const WorldViewEntry<ScoutInfo> s_scouting(
    "ScoutInfo", [] { return ScoutInfo::create(cityToScout()); }, false, &showOnMap);
const WorldViewEntry<AddFavorite> s_favourite(
    "AddFavorite", [] { return AddFavorite::create(freePlace(), "", FavoriteSpecial, false); }, false, &showOnMap);
const WorldViewEntry<WildMonsterPopUp> s_monster(
    "WildMonsterPopUp", [] { return WildMonsterPopUp::create(tileOfType(FieldMonsterTile)); }, dialog);
const WorldViewEntry<ResourceTileInfoPopUpView> s_gatherers("ResourceTileInfoPopUpView", &fieldWithGatherers, dialog);
const WorldViewEntry<BattleView> s_gathering("BattleView", &gathering);

// `freePlace` is called inside the lambda, because the city's position is not known yet when this
// static object is constructed.
const WorldViewEntry<MoveCityPopUpView> s_move(
    "MoveCityPopUpView", [] { return MoveCityPopUpView::create(freePlace()); }, dialog);
const WorldViewEntry<CrossServerMoveCityPopUpView> s_moveAcross(
    "CrossServerMoveCityPopUpView", [] { return CrossServerMoveCityPopUpView::create(freePlace()); }, dialog);
const WorldViewEntry<AllianceAreaPopupView> s_newFortress(
    "AllianceAreaPopupView", [] { return AllianceAreaPopupView::create("", freePlace()); }, dialog);
const WorldViewEntry<ZDAddTowerPopup> s_newTurret(
    "ZDAddTowerPopup", [] { return ZDAddTowerPopup::create("", freePlace()); }, dialog);
const WorldViewEntry<SuperMinePopupView> s_newMine(
    "SuperMinePopupView", [] { return SuperMinePopupView::create(1, freePlace()); }, dialog);

// A plain `ViewEntry` is enough from here on, as these views take no tile from the map.
const ViewEntry<TerritoryTowerTipsView> s_turretTips(
    "TerritoryTowerTipsView", [] { return TerritoryTowerTipsView::create(allianceSite(0), true); }, dialog);
const ViewEntry<TerritoryResourceInfoView> s_mineInfo(
    "TerritoryResourceInfoView", [] { return TerritoryResourceInfoView::create(allianceSite(0)); }, dialog);
const ViewEntry<TerritoryResourceDetailView> s_mineDetail(
    "TerritoryResourceDetailView", [] { return TerritoryResourceDetailView::create(allianceSite(6)); }, dialog);
const ViewEntry<WorldBannerRankView> s_banners("WorldBannerRankView", &bannersOfKings);
}

}
