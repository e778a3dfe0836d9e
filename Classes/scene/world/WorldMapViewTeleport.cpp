/*
 * Animates a city that arrives at a place or leaves it. doTeleport changes the tile records at
 * once, then moves a temporary picture of the city while the index is in movingCities; during this
 * time onCreateCity does not draw the city and doTilePanelOpen ignores taps. addCityMoveParticle
 * adds the glow on the way, and onTeleportFinish ends the lock and draws the real tiles.
 */
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
constexpr int arrival = 1;
constexpr float hopTime = 0.25f, glowTime = 1.5f;
constexpr Point hop{0, 50};

void settle(WorldCityInfo& tile, int anchor, const std::string& owner) {
    tile.type = CityTile;
    tile.subKind = WorldCityInfo::City;
    tile.parentCityIndex = anchor;
    tile.owner = owner;
}
}

Node* WorldMapView::createCityPicture(int level, bool isKing) {
    // The corners are relative to the middle of the front tile, which is part 0.
    constexpr Point corners[] = {{-128, -72}, {-256, 0}, {-128, 72}, {0, 0}};
    Node* city = Node::create();
    city->setCascade(true);
    // Part 0 is added last, so that the front of the city covers the parts behind it.
    for (int part = 3; part >= 0; --part) {
        const Array* pieces = getCityPicArr(part, level, isKing, -1);
        for (unsigned i = 0; i < pieces->count(); ++i) {
            const Dictionary* piece = pieces->dictAt(i);
            Sprite* picture = CCLoadSprite::createSprite(piece->stringForKey("pic"));
            picture->setAnchorPoint(0, 0);
            picture->setPosition(corners[part] + Point(piece->intForKey("x"), piece->intForKey("y")));
            city->addChild(picture);
        }
    }
    return city;
}

void WorldMapView::doTeleport(int kind, int index, const std::string& owner) {
    const std::vector<int> tiles = ways::tilesOfCity(index);
    // If a single tile would lie outside the map, nothing is changed.
    if (!std::all_of(tiles.begin(), tiles.end(), WorldController::isIndex)) return;
    const bool arrives = kind == arrival;
    WorldCityInfo& front = world()->tileAt(tiles.front());
    // Read the player before the loop below: a departing city is identified by the front tile's
    // owner, and the loop turns that tile into empty land.
    const PlayerTileInfo player = world()->players[owner.empty() ? front.owner : owner];
    for (const int each : tiles) arrives ? settle(world()->tileAt(each), index, owner) : world()->tileAt(each).vacate();
    // Animate nothing if the city is too far away to be visible. Its tiles are requested when the view moves there.
    if (!isKept(index)) return;
    m_state->movingCities.insert(index);
    // The records must be changed by now, because the cleared ground returns only if its whole
    // block is empty: it does so after a departure but stays cleared under an arriving city.
    for (const int each : tiles) onReleaseCity(world()->tileAt(each));
    if (arrives) m_state->map->updateDynamicMap(DynamicTiledMap::lastCentre);

    Node* city = createCityPicture(player.level, OfficeInfo::isKings(player.officer));
    // An arriving city starts 58 points above the front tile's middle and sinks to 8; a departing
    // one rises from 8 to 58.
    city->setPosition(DynamicTiledMap::positionOfTile(front.cityIndex) + Point(0, 8) + (arrives ? hop : Point()));
    m_state->layers.groundItems->addChild(city, 1, index);
    Array* move = numbersOf(std::vector{index, arrives ? arrival : 0, 0});
    Action* glow = Callback::create(this, &WorldMapView::addCityMoveParticle, move)->weakCopy();
    Action* finish = Callback::create(this, &WorldMapView::onTeleportFinish, move)->weakCopy();
    if (arrives) {
        city->setOpacity(0);
        addParticles("MovedCity_", 0, 2, DynamicTiledMap::positionOfTile(index) + Point(0, 100), getBatchTag(CityArrivalTag, index));
        // An arrival takes 2.5 + 0.25 + 0.25 + 1.5 = 4.5 seconds, a departure 2 + 0.25 + 1.5 =
        // 3.75.
        city->runAction(Sequence::create(DelayTime::create(2.5f), FadeIn::create(hopTime), MoveBy::create(hopTime, -hop), glow,
                                         DelayTime::create(glowTime), finish));
    } else {
        city->runAction(Sequence::create(DelayTime::create(2), Spawn::create(glow, FadeOut::create(hopTime), MoveBy::create(hopTime, hop)),
                                         DelayTime::create(glowTime), finish));
    }
}

void WorldMapView::addCityMoveParticle(Object* indexAndKind) {
    const auto* move = dynamic_cast<Array*>(indexAndKind);
    if (!move) return;
    const int index = move->intAt(0);
    const bool arrives = move->intAt(1) == arrival;
    // The new particles use the same tag, so the old ones must go first.
    if (arrives) doDelBatchItem(CityArrivalTag, index);
    addParticles("CityMove_", arrives ? 4 : 0, 6, DynamicTiledMap::positionOfTile(index),
                 getBatchTag(arrives ? CityArrivalTag : CityDepartureTag, index));
}

void WorldMapView::onTeleportFinish(Object* indexAndKind) {
    const auto* move = dynamic_cast<Array*>(indexAndKind);
    if (!move) return;
    const int index = move->intAt(0);
    doDelBatchItem(move->intAt(1) == arrival ? CityArrivalTag : CityDepartureTag, index);
    // Wait for the last animation: a city may leave a place while its arrival there is still animated.
    if (const auto moving = m_state->movingCities.find(index); moving != m_state->movingCities.end()) m_state->movingCities.erase(moving);
    // An arrival begun at 0 ends at 4.5 seconds, a departure begun at 1 ends at 4.75. The first
    // finish leaves one entry and stops here.
    if (m_state->movingCities.count(index)) return;
    // onCreateCity skips cities in movingCities, so this works only after the entry is erased. The
    // temporary pictures go last, in a loop because overlapping moves leave several with one tag.
    for (const int each : ways::tilesOfCity(index))
        if (WorldCityInfo* tile = world()->findTile(each)) onCreateCity(*tile);
    while (Node* city = m_state->layers.groundItems->getChildByTag(index)) city->removeFromParent();
}

}
