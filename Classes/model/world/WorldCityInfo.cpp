/*
 * Keeps what the map knows about one tile: its place, terrain, occupant and owner. A server row
 * sets the common fields, then the owner, then the details for the tile's type; an index alone
 * gives an empty tile with its terrain. Facts about the owner go into the player entries of the
 * world controller, which tiles of the same owner share. Rows for fields and monsters that are
 * over turn the tile back into open land through vacate.
 */
#include "Classes/model/world/WorldCityInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "engine/map/TiledMap.h"

namespace game {

namespace {
constexpr int fullLives = 5;

// Returns a reference, so writes change the entry that all tiles with this owner's name use.
PlayerTileInfo& playerOf(const Dictionary* row) { return world()->players[row->stringForKey("o")]; }

}

void WorldCityInfo::setInfo(const Dictionary* row, bool) {
    const auto index = static_cast<unsigned>(row->intForKey("i"));
    if (!WorldController::isIndex(index)) return;
    // Index 0 means that the tile has no place yet. Later rows skip this step and keep the place
    // and the terrain.
    if (!cityIndex) {
        setCityIndex(index);
        setOriginInfo();
    }
    type = row->intForKey("t");
    allianceShortName = row->stringForKey("asn");
    allianceName = row->stringForKey("afn");
    mcState = row->intForKey("mc_state");
    pic = row->stringForKey("pic");
    // Must follow `type`, which decides whether the relation is read, and precede the switch:
    // readCity needs the relation, and vacate has to be able to clear the owner again.
    readOwner(row);
    switch (type) {
        case OriginTile:
            // The kinds of open land are stored in tens: a "t1" of 3 becomes 30.
            if (!row->stringForKey("t1").empty()) subKind = row->intForKey("t1") * 10;
            break;
        case CityTile: readCity(row); break;
        case CampTile: subKind = Camp; break;
        case ResourceFieldTile: readField(row); break;
        case FieldMonsterTile: readMonster(row); break;
        case ThroneSeatTile: readThrone(row); break;
    }
}

// Unlike the version for rows, this one moves a tile that already has a place and reads its
// terrain again.
void WorldCityInfo::setInfo(unsigned index) {
    if (!WorldController::isIndex(index)) return;
    setCityIndex(index);
    setOriginInfo();
    vacate();
}

void WorldCityInfo::setCityIndex(unsigned index) {
    cityIndex = index;
    const Point point = WorldController::getPointByIndex(index);
    // Two neighbouring x values share one column of the map, and both axes start at 0 there: x 7
    // and x 8 with y 4 both give column 3, row 3.
    tilePos = Point(std::floor((point.x - 1) / 2), point.y - 1);
}

void WorldCityInfo::setOriginInfo() {
    const TiledMap* map = WorldController::getMap();
    if (!map) return;
    // The loop tests `terrainType`, so a value left from an earlier call could make it skip both
    // layers.
    terrainName.clear();
    terrainType.clear();
    // Read "ground" first. Where this layer is open space, the layer "tile" may still have a forest or a lake.
    for (const char* name : {"ground", "tile"}) {
        const TiledMapLayer* layer = map->layerNamed(name);
        if (!layer || (!terrainType.empty() && terrainType != "space")) continue;
        const std::uint32_t gid = layer->tileGIDAt(tilePos);
        // This is the number from the last layer read, even if that layer has no terrain and the
        // name and type still come from "ground".
        groundGid = static_cast<int>(gid);
        const Dictionary* properties = map->propertiesForGID(gid);
        if (const Dictionary* terrain = properties ? properties->dictForKey("terrain") : nullptr) {
            terrainName = terrain->stringForKey("name");
            terrainType = terrain->stringForKey("type");
        }
    }
}

// Clears the occupant but leaves the place and the terrain. Details of an earlier field or monster
// also stay, so `type` must be checked before they are used.
void WorldCityInfo::vacate() {
    type = OriginTile;
    subKind = Nothing;
    parentCityIndex = -1;
    owner.clear();
}

void WorldCityInfo::readOwner(const Dictionary* row) {
    const std::string name = row->stringForKey("o");
    if (name.empty()) return;
    owner = name;
    PlayerTileInfo& player = playerOf(row);
    // For other types the owner's name is stored, but the alliance and the relation stay as they
    // were.
    if (type != CityTile && type != CampTile && type != ResourceFieldTile) return;
    player.allianceId = row->has("ai") ? row->stringForKey("ai") : "0";
    player.relation = WorldController::relationTo(name, player.allianceId);
}

// Relies on readOwner having set the relation, which decides below whose office is used.
void WorldCityInfo::readCity(const Dictionary* row) {
    subKind = City;
    PlayerTileInfo& player = playerOf(row);
    player.cityIndex = row->intForKey("i");
    player.protectEnd = row->intForKey("pt");
    player.fireEnd = row->intForKey("ft");
    player.resourceProtectEnd = row->intForKey("pt_resource");
    player.level = row->intForKey("l");
    player.allianceShortName = row->stringForKey("asn");
    player.allianceIcon = row->stringForKey("aic");
    // Servers do not send the offices of the cities' owners, but the player's own one is known.
    const std::string& ownOffice = data()->playerInfo.officer;
    player.officer = player.relation == PlayerTileInfo::Self && text::toInt(ownOffice) ? ownOffice : row->stringForKey("officer");
}

void WorldCityInfo::readField(const Dictionary* row) {
    resourceKind = row->stringForKey("t1");
    // A resource field disappears at its refresh time, unless soldiers are gathering there.
    const bool isOver = world()->getTime() > row->intForKey("rt") && row->stringForKey("o").empty();
    if (!row->intForKey("v") || resourceKind.empty() || isOver) return vacate();
    resourceRefreshTime = row->intForKey("rt");
    // For a field, `subKind` holds the resource type itself, not a value such as `City` or `Camp`.
    subKind = resourceType = row->intForKey("t1");
    resourceLevel = row->intForKey("l");
    resourceAmount = row->intForKey("v");
    resourcePace = row->doubleForKey("spd") / GatheringInfo::wireSpeed;
}

void WorldCityInfo::readMonster(const Dictionary* row) {
    monsterId = row->stringForKey("t1");
    monsterMaxHp = intOr(row, "mmhp", 1);
    monsterHp = row->intForKey("mchp");
    monsterLifeChanged = false;
    monsterLife = intOr(row, "lifecnt", fullLives);
    monsterMaxLife = intOr(row, "maxlifecnt", fullLives);
    const double time = world()->getTime();
    // The monster is there from "st" to "rt", both included: with 100 and 200, it shows at 100 and
    // at 200 but not at 201. Without hit points it is gone at any time.
    if (time > row->intForKey("rt") || time < row->intForKey("st") || !monsterHp) return vacate();
    monsterStart = row->intForKey("st");
    monsterEnd = row->intForKey("rt");
}

void WorldCityInfo::readThrone(const Dictionary* row) {
    throneOwnerId = row->stringForKey("oid");
    throneAllianceId = row->stringForKey("ai");
    throneOpen = row->intForKey("opt");
    throneStart = row->intForKey("st");
    throneEnd = row->intForKey("et");
    PlayerTileInfo& king = playerOf(row);
    king.allianceShortName = row->stringForKey("asn");
    king.allianceIcon = row->stringForKey("aic");
    // The activity times belong to the player's own server, so a throne seen on another one must
    // not overwrite them.
    if (data()->playerInfo.isInSelfServer()) world()->updateWorldActivityTime(FIGHT_OF_KING, throneOpen, throneStart, throneEnd);
}

}
