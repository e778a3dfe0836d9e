#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/world/WorldTypes.h"

namespace game {

/// The soldiers of one arm in a march.
struct MarchSoldierInfo {
    int itemId = 0, arm = 0, total = 0, dead = 0;
};

/// Soldiers on the world map: the player's own or others'. Members are named as in the march's row.
struct MarchInfo {
    enum Owner { Own = 0, Ally = 1, Stranger = 2 };
    enum State { Out = 0, AtTarget = 1, Back = 2 };
    /// What the formation on the map has to play next.
    enum Action { NoAction = -1, Fight = 0, Fighting = 1, Arrive = 3, Leave = 4, LeaveEmptied = 5 };
    struct Effect {
        double start = 0, end = 0;
    };

    // Reading a row
    /// Who marches, where and when; what the row lacks goes back to its default.
    void parse(const Dictionary* row);
    /// Only the present leg: its two tiles and its times.
    void parseLeg(const Dictionary* row);
    /// What the soldiers do at their target; takes every present key.
    void parseWork(const Dictionary* row);
    void parseEffects(const Dictionary* byId);
    void parseMarchTime(const Array* lines);
    /// Nothing changes unless the row has an army.
    void updateSoldiers(const Dictionary* row);

    bool isOwn() const { return oType == Own; }
    bool isRally() const { return mType == MethodRally || mType == MethodJoinRally; }
    /// Waits for a rally or is on its way with it; neither has turned home nor holds what the rally has taken.
    bool isInRally() const;
    /// In a rally that its own lord has called.
    bool leadsRally() const { return isInRally() && mType == MethodRally && (team.empty() || team == uuid); }
    /// The tutorial's marches, of which the server knows nothing.
    bool isScripted() const { return uuid == "1" || uuid == "2" || uuid == "3"; }
    int getSoldierCount() const;
    Color3 getMarchColor() const;
    /// When the field gives no more, or as much as the soldiers can carry. Never, for those who gather nothing.
    double getDigEndTime() const;
    bool isStatus(const std::string& effectId) const;
    bool isDelay() const { return isStatus("501010"); }
    bool isLightning() const { return isStatus("501000"); }

    // The way, which the relic area breaks into lines. Points are the map's view points of the march's two tiles.
    int getCurrentLineIndex() const;
    double getCurrentLineTimeLeft() const;
    double getCurrentLineTotalTime() const;
    void calculateCurrentLine(Point start, Point end, Point& lineStart, Point& lineEnd) const;
    Point calculateCurrentLineLeft(Point start, Point end, Point current) const;
    Point getCurrentPos(Point start, Point end) const;

    std::string uuid, ouid;
    int monsterLevel = 0, monsterCount = 0;
    int sp = 0, dp = 0;  // tiles: from where, to where
    int oType = Stranger, tType = OriginTile, mType = MethodBattle, sType = Out;
    int color = 0;                 // RRRGGGBBB in decimal
    std::string o;                 // the owner's name
    int st = 0, et = 0, tct = -1;  // of the present leg; `tct` is when the rally was called
    std::string team;

    // Set by the map and the pushes
    double lineSpeedX = 0, lineSpeedY = 0;
    float faceAngle = 0;
    bool pushed = false, returnedFromTarget = false;
    int actionMark = NoAction;
    int marchTag = 0;

    std::string tali, asn, targetUserId, targetAlnId;

    // Work at the target
    int q = 0;
    float spd = 0;  // a second
    int sdt = 0, collected = 0, changeCollectSpdTime = 0;
    int territoryStat = 0;
    double territoryStartTime = 0, territoryUpdateTime = 0, exploreSt = 0, exploreEnd = 0;

    double mt = 0;  // how long the leg takes
    bool endEstimated = false;
    std::map<std::string, Effect> effects;
    std::map<int, MarchSoldierInfo> soldiers, leaderSoldiers;  // by arm
    std::vector<int> lineTimes;
};

}
