#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/model/world/WorldTypes.h"

namespace game {

/// The state of the fight for a relic. Nothing in the game reads it.
struct BattleTileInfo {
    int type = -1;
    std::string uid, name, allianceId;
    int startTime = 0, endTime = 0, resetTime = 0, count = 0;
};

/// The owner of a building in an alliance's territory. No screen of the game shows it.
struct AllianceAreaOwnerInfo {
    std::string uid, name, allianceId, abbr;
    bool isSameTeam = false;
    std::string pic;
};

/// The territory that a tile belongs to, and the territory building on the tile.
struct TerritoryTileInfo {
    /// `border` is "" if the tile is not on the territory's border. Otherwise, it is a number and the sides of the tile that touch the
    /// border, such as "1_lt" for left and top. The number is 1 for the tile that shows the alliance's name. No present message
    /// sets `border`.
    std::string allianceId, border;
    bool isArea = false, isOwnArea = false, isActiveArea = false;
    int state = -1;
    double buildSpeed = 0, mineSpeed = 0;
    int defence = 0, maxDefence = 0, totalAmount = 0, mineStartTime = 0;
    double startTime = 0, updateTime = 0;
};

/// The owner of a city or of soldiers on the map.
struct PlayerTileInfo {
    enum Relation { Self = 0, Ally = 1, Stranger = 2 };

    int cityIndex = 0;
    int protectEnd = 0, fireEnd = 0;
    int relation = Stranger;
    int level = 0;
    std::string allianceShortName, allianceId, allianceIcon;
    int resourceProtectEnd = 0;
    std::string officer;
};

/// The progress of soldiers that gather on a resource field.
struct GatheringInfo {
    /// The server's value for a speed of one resource per second.
    static constexpr double wireSpeed = 100000;

    /// Returns the amount gathered until this world time, ignoring the carrying capacity.
    double gatheredBy(double time) const { return changeTime ? collected + speed * (time - changeTime) : speed * (time - startTime); }

    int load = 0, startTime = 0;
    double speed = 0;  // resources per second
    /// The amount gathered at the last change of speed, and the time of that change; 0 if there was none.
    int collected = 0;
    double changeTime = 0;
};

/// One tile of the world map and its contents.
struct WorldCityInfo {
    /// Some values of `subKind`.
    enum SubKind { Nothing = -1, City = 6, Camp = 7 };

    /// Reads a tile's row and adds the owner to `world()->players`. Only on the main thread.
    void setInfo(const Dictionary* row, bool = false);
    /// Turns this object into the tile with this index, and removes its contents.
    void setInfo(unsigned index);
    void setCityIndex(unsigned index);
    /// Reads the terrain from the open map; does nothing if the map is closed.
    void setOriginInfo();
    /// Removes the contents of the tile; the terrain stays.
    void vacate();
    /// Returns the index that the server uses for the object on this tile, which may cover several tiles.
    int mainIndex() const { return parentCityIndex == -1 ? static_cast<int>(cityIndex) : parentCityIndex; }

    unsigned cityIndex = 0;
    int parentCityIndex = -1;
    int type = OriginTile;
    std::string resourceKind;
    Point tilePos;  // column and row in the tiled map
    std::string terrainName;
    int subKind = Nothing;
    std::string owner, pic;
    int resourceType = 0, resourceLevel = 0, resourceAmount = 0, resourceRefreshTime = 0;
    /// Resources per second that the player's soldiers would gather here; 0 if unknown.
    double resourcePace = 0;
    GatheringInfo gathering;
    BattleTileInfo battleInfo;
    std::string monsterId;
    int monsterMaxHp = 0, monsterHp = 0;
    bool monsterLifeChanged = false;
    int monsterLife = 0, monsterMaxLife = 0;
    std::string trebuchetAllianceId, trebuchetOwnerId, throneAllianceId, throneOwnerId;
    int throneOpen = 0, throneStart = 0, throneEnd = 0;
    AllianceAreaOwnerInfo areaOwner;
    std::string terrainType;  // "stop" if no city can be placed here
    std::string allianceShortName;
    int groundGid = 0;
    int monsterStart = 0, monsterEnd = 0;
    std::string allianceName;
    std::string thronePicture = "301";
    int mcState = 0;
    // Only for trebuchets and relics
    int direction = 0;
    TerritoryTileInfo territory;

private:
    void readOwner(const Dictionary* row);
    void readCity(const Dictionary* row);
    void readField(const Dictionary* row);
    void readMonster(const Dictionary* row);
    void readThrone(const Dictionary* row);
};

}
