#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/world/WorldTypes.h"

namespace game {

/// Soldiers of one arm in a march, possibly not all of them.
struct MarchSoldierInfo {
    int itemId = 0, arm = 0, total = 0, dead = 0;
};

/// A march on the world map, of the player or of others. The short field names are the keys of the march's row.
struct MarchInfo {
    enum Owner { Own = 0, Ally = 1, Stranger = 2 };
    enum State { Out = 0, AtTarget = 1, Back = 2 };
    /// The event that the map has to show for the march.
    enum Action { NoAction = -1, Fight = 0, Fighting = 1, Arrive = 3, Leave = 4, LeaveEmptied = 5 };
    struct Effect {
        double start = 0, end = 0;
    };

    // Reading a row
    /// Reads the march's owner, target, route, times and soldiers. Fields that the row lacks are reset, except the soldiers.
    void parse(const Dictionary* row);
    /// Reads only the current leg: its two tiles and its times.
    void parseLeg(const Dictionary* row);
    /// Reads the march's activity at its target, as far as the row contains it.
    void parseWork(const Dictionary* row);
    void parseEffects(const Dictionary* byId);
    void parseMarchTime(const Array* lines);
    /// Reads the march's soldiers. Does nothing if the row has no army.
    void updateSoldiers(const Dictionary* row);

    bool isOwn() const { return oType == Own; }
    bool isRally() const { return mType == MethodRally || mType == MethodJoinRally; }
    /// Returns whether the march is on its way to a rally, is waiting for its start or is travelling with it.
    bool isInRally() const;
    /// Returns whether this is the march of the player that started the rally; false at the target and on the way back.
    bool leadsRally() const { return isInRally() && mType == MethodRally && (team.empty() || team == uuid); }
    /// Returns whether this is one of the tutorial's marches, which exist only on the client.
    bool isScripted() const { return uuid == "1" || uuid == "2" || uuid == "3"; }
    int getSoldierCount() const;
    Color3 getMarchColor() const;
    /// Returns the time at which gathering ends, because the field is empty or the soldiers carry their maximum. Far in the future for
    /// marches that do not gather.
    double getDigEndTime() const;
    bool isStatus(const std::string& effectId) const;
    bool isDelay() const { return isStatus("501010"); }
    bool isLightning() const { return isStatus("501000"); }

    // The route. If it crosses the relic area, it consists of up to three straight lines: before, inside and behind the area. The current
    // line is the one on which the march is now. `start` and `end` are the positions of the march's two tiles in the map's view.
    int getCurrentLineIndex() const;
    double getCurrentLineTimeLeft() const;
    double getCurrentLineTotalTime() const;
    void calculateCurrentLine(Point start, Point end, Point& lineStart, Point& lineEnd) const;
    Point calculateCurrentLineLeft(Point start, Point end, Point current) const;
    Point getCurrentPos(Point start, Point end) const;

    std::string uuid;          // the march's id
    std::string ouid;          // the owner's user id
    std::string o;             // the owner's name
    std::string asn;           // short name of the owner's alliance
    std::string team;          // id of the rally that the march belongs to: the `uuid` of the march that leads it
    int oType = Stranger;      // the owner (`Owner`); −1 if the row lacks it
    int mType = MethodBattle;  // what the soldiers have been sent for (`MarchMethodType`)
    int tType = OriginTile;    // type of the target's tile (`WorldCityType`)
    int sType = Out;           // the march's `State`
    int color = 0;             // RRRGGGBBB in decimal
    std::string targetUserId;  // user id of the target's owner
    std::string targetAlnId;   // alliance id of the target's owner
    std::string tali;          // as `targetAlnId`; no present message sets it
    int monsterLevel = 0, monsterCount = 0;

    // The current leg. All times are world times, in seconds.
    int sp = 0, dp = 0;          // start and destination tile
    int st = 0, et = 0;          // start and end
    double mt = 0;               // duration without speed-ups
    std::vector<int> lineTimes;  // seconds for each line of the route, if it has several
    bool endEstimated = false;   // whether the client has estimated `et`
    int tct = -1;                // when the rally was started; 0 or −1 without a rally

    // Set by the map and by push notifications
    double lineSpeedX = 0, lineSpeedY = 0;  // points per second
    float faceAngle = 0;                    // degrees
    bool pushed = false, returnedFromTarget = false;
    int actionMark = NoAction;  // the `Action` to show
    int marchTag = 0;           // number of the march's nodes on the map and of its queue

    // Activity at the target
    int q = 0;                     // how much the march will gather in all
    float spd = 0;                 // resources per second
    int sdt = 0;                   // when the gathering began
    int changeCollectSpdTime = 0;  // when `spd` changed last; 0 if it has not changed
    int collected = 0;             // how much had been gathered at that time
    int territoryStat = 0;         // state of the alliance's territory on which the march works
    double territoryStartTime = 0, territoryUpdateTime = 0, exploreSt = 0, exploreEnd = 0;

    std::map<std::string, Effect> effects;
    std::map<int, MarchSoldierInfo> soldiers, leaderSoldiers;  // by arm (soldier category)
};

}
