/*
 * Reads marches from rows and works out where they are now. parse replaces the basic data by way
 * of parseLeg and updateSoldiers, while parseWork and parseEffects are separate calls that add to
 * what is known. The position is not stored: the methods for the route derive it from the start
 * time, the seconds of each line and the world clock. They take the first and last point from the
 * caller, so the same march can be placed in any view.
 */
#include "Classes/model/world/MarchInfo.h"

#include <limits>
#include <numeric>

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/world/WorldController.h"

namespace game {

namespace {
// The largest int, as an upper limit for getDigEndTime, so that "no end" still fits an int time.
constexpr double never = std::numeric_limits<int>::max();

double mapTime() { return world()->getTime(); }

// Keys the soldiers by "armId" plus 1, so armId 0 is stored under 1. A repeated armId replaces the
// earlier entry. `army` must not be null.
std::map<int, MarchSoldierInfo> soldiersOf(const Array* army) {
    std::map<int, MarchSoldierInfo> soldiers;
    for (unsigned i = 0; i < army->count(); ++i) {
        const Dictionary* kind = army->dictAt(i);
        if (!kind) continue;
        const int arm = kind->intForKey("armId") + 1;
        soldiers[arm] = {kind->intForKey("itemId"), arm, kind->intForKey("total"), kind->intForKey("dead")};
    }
    return soldiers;
}
}

// A march that has reached the rally point counts until its start time has passed: with st 1000 it
// is in the rally at 1000, but not at 1001.
bool MarchInfo::isInRally() const { return isRally() && (sType == Out || (sType == AtTarget && st >= mapTime())); }

// Reading a row

void MarchInfo::parse(const Dictionary* row) {
    uuid = row->stringForKey("uuid");
    ouid = row->stringForKey("ouid");
    o = row->stringForKey("o");
    asn = row->stringForKey("asn");
    team = row->stringForKey("team");
    tali = row->stringForKey("tali");
    targetUserId = row->stringForKey("targetUserId");
    targetAlnId = row->stringForKey("targetAlnId");
    // Without the −1, a row that lacks the owner type would read as 0, which is `Own`.
    oType = row->has("oType") ? row->intForKey("oType") : -1;
    tct = row->has("tct") ? row->intForKey("tct") : -1;
    sType = row->intForKey("sType");
    mType = row->intForKey("mType");
    tType = row->intForKey("tType");
    color = row->intForKey("color");
    monsterLevel = row->intForKey("monsterLevel");
    monsterCount = row->intForKey("monsterCount");
    parseLeg(row);
    updateSoldiers(row);
}

void MarchInfo::parseLeg(const Dictionary* row) {
    sp = row->intForKey("sp");
    dp = row->intForKey("dp");
    st = row->intForKey("st");
    et = row->intForKey("et");
    // The fallback needs the new `st` and `et`, so these are read first.
    mt = row->has("mt") ? row->doubleForKey("mt") : et - st;
    parseMarchTime(row->arrayForKey("mt2"));
}

// Changes only what the row contains, so a partial update keeps the other values.
void MarchInfo::parseWork(const Dictionary* row) {
    take(row, "q", q);
    if (row->has("spd")) spd = static_cast<float>(row->doubleForKey("spd") / GatheringInfo::wireSpeed);
    take(row, "sdt", sdt);
    take(row, "collected", collected);
    take(row, "changeCollectSpdTime", changeCollectSpdTime);
    if (row->has("exploreSt")) {
        exploreSt = row->doubleForKey("exploreSt");
        // "exploreTime" is a duration: a start of 1000 and a time of 300 give the end 1300.
        // Without it the end is 0.
        exploreEnd = row->has("exploreTime") ? exploreSt + row->doubleForKey("exploreTime") : 0;
    }
    take(row, "territoryStartTime", territoryStartTime);
    take(row, "territoryUpdateTime", territoryUpdateTime);
    take(row, "territoryStat", territoryStat);
}

// Merges the effects into the known ones: an id that is present is replaced, and ids that `byId`
// lacks stay until their end time makes them inactive.
void MarchInfo::parseEffects(const Dictionary* byId) {
    if (!byId) return;
    for (const std::string& id : byId->keys())
        if (const Dictionary* effect = byId->dictForKey(id)) effects[id] = {effect->doubleForKey("st"), effect->doubleForKey("et")};
}

// A missing list empties `lineTimes`, and the route then counts as one straight line.
void MarchInfo::parseMarchTime(const Array* lines) {
    lineTimes.clear();
    for (unsigned i = 0; lines && i < lines->count(); ++i)
        if (const Dictionary* line = lines->dictAt(i)) lineTimes.push_back(line->intForKey("mt"));
}

void MarchInfo::updateSoldiers(const Dictionary* row) {
    const Array* army = row->arrayForKey("army");
    if (!army || !army->count()) return;
    soldiers = soldiersOf(army);
    const Array* leaders = row->arrayForKey("leaderArmy");
    // Without a separate list for the leader, both maps hold the same soldiers.
    leaderSoldiers = leaders && leaders->count() ? soldiersOf(leaders) : soldiers;
}

// Values calculated from the fields

int MarchInfo::getSoldierCount() const {
    int count = 0;
    for (const auto& [arm, kind] : soldiers) count = plus(count, kind.total);
    return count;
}

// Splits the decimal digits into groups of three: 255128064 gives 255, 128 and 64.
Color3 MarchInfo::getMarchColor() const { return {color / 1000000, color % 1000000 / 1000, color % 1000}; }

// With q 1000, spd 2 and sdt 500, gathering ends at 1000. If the speed changes to 3 at 700 with
// 400 collected, the remaining 600 take 200 seconds, and the end is 900.
double MarchInfo::getDigEndTime() const {
    if (spd <= 0) return never;
    // A float holds whole numbers exactly only up to 16777216, so the sum with a larger time would
    // lose seconds.
    const double speed = spd;
    return std::min(never, changeCollectSpdTime ? changeCollectSpdTime + (q - collected) / speed : sdt + q / speed);
}

bool MarchInfo::isStatus(const std::string& effectId) const {
    const auto effect = effects.find(effectId);
    return effect != effects.end() && effect->second.start < mapTime() && mapTime() < effect->second.end;
}

// The route and the position on it

int MarchInfo::getCurrentLineIndex() const {
    const double time = mapTime();
    if (time >= et) return 0;
    double end = st;
    for (std::size_t line = 0; line < lineTimes.size(); ++line) {
        end += lineTimes[line];
        if (time < end) return static_cast<int>(line);
    }
    return 0;
}

double MarchInfo::getCurrentLineTimeLeft() const {
    const double time = mapTime();
    if (lineTimes.size() < 2) return et - time;
    const double end = std::accumulate(lineTimes.begin(), lineTimes.begin() + getCurrentLineIndex() + 1, static_cast<double>(st));
    // Keeps the result positive for a route of several lines once its time is over.
    return time >= et || time >= end ? 1 : end - time;
}

double MarchInfo::getCurrentLineTotalTime() const {
    return lineTimes.size() < 2 ? et - st : lineTimes[static_cast<std::size_t>(getCurrentLineIndex())];
}

// The points are taken by value, so callers may pass the same variables as input and output.
void MarchInfo::calculateCurrentLine(Point start, Point end, Point& lineStart, Point& lineEnd) const {
    if (lineTimes.size() < 2) {
        lineStart = start;
        lineEnd = end;
        return;
    }
    const std::vector<Point> way = WorldController::getCrossPointAtRelicGround(start, end);
    const auto line = static_cast<std::size_t>(getCurrentLineIndex());
    // Too few crossing points for this line leave the outputs as the caller set them.
    if (line + 1 >= way.size()) return;
    lineStart = way[line];
    lineEnd = way[line + 1];
}

Point MarchInfo::calculateCurrentLineLeft(Point start, Point end, Point current) const {
    calculateCurrentLine(start, end, start, end);
    return end - current;
}

Point MarchInfo::getCurrentPos(Point start, Point end) const {
    const double total = getCurrentLineTotalTime();
    // An overdue march waits at its target. Without this check, a march whose way has several lines would jump back to the first one.
    if (total <= 0 || mapTime() >= et) return end;
    calculateCurrentLine(start, end, start, end);
    // With 15 of 20 seconds left, the march is a quarter of the way along its line. Before the
    // start the share would be negative, and the clamp holds the march at the first point.
    return start + (end - start) * static_cast<float>(std::clamp(1 - getCurrentLineTimeLeft() / total, 0.0, 1.0));
}

}
