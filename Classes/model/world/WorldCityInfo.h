#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/model/world/WorldTypes.h"

namespace game {

/// A relic's fight.
struct BattleTileInfo {
    int type = -1;
    std::string uid, name, allianceId;
    int startTime = 0, endTime = 0, resetTime = 0, count = 0;
};

/// Who holds a building of an alliance's territory.
struct AllianceAreaOwnerInfo {
    std::string uid, name, allianceId, abbr;
    bool isSameTeam = false;
    std::string pic;
};

/// A tile's part in an alliance's territory, and the building on it.
struct TerritoryTileInfo {
    std::string allianceId, border;
    bool isArea = false, isOwnArea = false, isActiveArea = false;
    int state = -1;
    double buildSpeed = 0, mineSpeed = 0;
    int defence = 0, maxDefence = 0, totalAmount = 0, mineStartTime = 0;
    double startTime = 0, updateTime = 0;
};

/// What is known of a player whose city or soldiers stand on the map.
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

/// How the soldiers on a resource field get on.
struct GatheringInfo {
    /// What the wire counts for one resource a second.
    static constexpr double wireSpeed = 100000;

    /// By this world time, whatever the soldiers can carry.
    double gatheredBy(double time) const { return changeTime ? collected + speed * (time - changeTime) : speed * (time - startTime); }

    int load = 0, startTime = 0;
    double speed = 0;  // a second
    /// What they had when their speed changed last, and when that was; 0 for never.
    int collected = 0;
    double changeTime = 0;
};

/// One tile of the world map and what stands on it.
struct WorldCityInfo {
    /// Values of `subKind` beside the kinds of resource.
    enum SubKind { Nothing = -1, City = 6, Camp = 7 };

    /// From a tile's row, whose owner also goes into the controller's table of players. Only on the main thread.
    void setInfo(const Dictionary* row, bool = false);
    /// Empty land.
    void setInfo(unsigned index);
    void setCityIndex(unsigned index);
    /// Reads the terrain from the map that is shown, if there is one.
    void setOriginInfo();
    /// What stood here is gone; the terrain stays.
    void vacate();
    /// The tile by which the server knows what stands here.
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
    /// A second, of whoever would gather there; 0 where somebody does already, or the server does not tell.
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
    std::string terrainType;  // "stop" where no city can stand
    std::string allianceShortName;
    int groundGid = 0;
    int monsterStart = 0, monsterEnd = 0;
    std::string allianceName;
    std::string thronePicture = "301";
    int mcState = 0;
    // Of a trebuchet or a relic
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
