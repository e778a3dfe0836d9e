/*
 * Maintains the map of building records in `GlobalData`, whose keys combine a building's type and
 * plot. Full lists enter through `retDataFromServer`, and answers to requests through
 * `retSetData`, which touches only records marked `awaitingServer`. Both use `takeRecord`, which
 * combines the table's row for the level, the server's entry and the queue's end time, and then
 * derives the state. `nextLevelList` holds data for the following level and loses a building's
 * entry whenever that building's record is replaced. The look-ups read the same map, so they also
 * see buildings that are unfinished or marked for removal.
 */
#include "Classes/controller/city/FunBuildController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/store/VipUtil.h"
#include "engine/run/Scheduler.h"

// The building records: look-ups, and updates from the server.

namespace game {

namespace {
FunBuildController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&FunBuildController::purgeData);

std::map<int, FunBuildInfo>& buildingRecords() { return data()->buildingList; }

void takeConstants(Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    const Dictionary* values = CCCommonUtils::castDict(config->objectForKey("building_base"));
    FunBuildController::Constants& constants = buildings()->constants;
    constants.collectPercent = values->intForKey("k1");
    constants.freeTime = values->intForKey("k2");
    constants.ironLevel = values->intForKey("k3");
    constants.stoneLevel = values->intForKey("k4");
    constants.marchSoldiers = values->intForKey("k5");
    constants.boostPercent = values->intForKey("k7");
    constants.rentSeconds = values->intForKey("k8");
    constants.rentGold = values->intForKey("k9");
    // This comes last because it calculates the player's free time from `constants.freeTime`.
    buildings()->checkFreeTime(false);
}

const InitStepEntry s_plots(14, [](Dictionary* state) {
    const Dictionary* user = state->dictForKey("user");
    if (user && user->arrayForKey("openedPos")) buildings()->initOpenTile(user->arrayForKey("openedPos"));
});
const InitStepEntry s_constants(19, &takeConstants);
const InitStepEntry s_buildings(24, [](Dictionary* state) { buildings()->retDataFromServer(state); });

// Together with `plotOf`, this reverses `getBuildKey`: 400012 is type 400 on plot 12.
int typeOf(int buildingId) { return buildingId / 1000; }
int plotOf(int buildingId) { return buildingId % 1000; }
}

FunBuildController* FunBuildController::getInstance() {
    if (!s_instance) {
        s_instance = new FunBuildController;
        scheduler()->schedule(s_instance, &FunBuildController::updateResPreSed, 1);
    }
    return s_instance;
}

void FunBuildController::purgeData() {
    // Clear the pointer after the release, so that the next `getInstance` creates a new controller
    // and schedules its tick again.
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

FunBuildController::FunBuildController() {
    CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    const auto eachRow = [tables](const char* group, auto take) {
        const Dictionary* rows = tables->getGroupByKey(group);
        for (const std::string& id : rows->keys()) take(rows->dictForKey(id));
    };
    eachRow("position", [this](const Dictionary* row) { tiles[row->intForKey("position")] = TileInfo(row); });
    eachRow("position_unlock", [this](const Dictionary* row) { bigTiles[row->intForKey("id")] = BigTileInfo(row); });
    eachRow("talkTips", [this](const Dictionary* row) { m_talkTips[row->intForKey("type")].push_back(row->stringForKey("id")); });
}

FunBuildController::~FunBuildController() = default;

// Look-ups

FunBuildInfo& FunBuildController::getFunbuildById(int buildingId) {
    // An unknown id yields a shared placeholder that is reset on each miss. Changes to it never
    // reach the building records, and a reference from an earlier miss refers to the same object,
    // so do not keep it.
    const auto found = buildingRecords().find(buildingId);
    if (found != buildingRecords().end()) return found->second;
    if (!m_noBuilding) m_noBuilding = adopt(new FunBuildInfo);
    return *m_noBuilding = FunBuildInfo();
}

int FunBuildController::getMainCityLv() const {
    // A city without a castle record counts as level 1.
    const FunBuildInfo* castle = findBuilding(FUN_BUILD_CASTLE_ID);
    return castle ? castle->level : 1;
}

int FunBuildController::levelFor(ResourceType resource) const {
    return resource == ResourceType::Iron ? constants.ironLevel : resource == ResourceType::Stone ? constants.stoneLevel : 0;
}

int FunBuildController::getMaxLvBuildByType(int type) const {
    // The level starts at -1 so that a building of level 0 is found as well. Only a higher level
    // replaces the choice, so among equals the lowest id wins, because the map is sorted. The
    // result 0 means that there is no such building.
    int highest = 0, level = -1;
    for (const auto& [id, building] : buildingRecords()) {
        if (typeOf(id) != type || building.level <= level) continue;
        highest = id;
        level = building.level;
    }
    return highest;
}

int FunBuildController::getMaxLvByBuildType(int type) const {
    const int highest = getMaxLvBuildByType(type);
    // Returns -1 rather than 0 for a missing type, because 0 is the level of a building that is
    // still under construction.
    return highest ? buildingRecords().at(highest).level : -1;
}

bool FunBuildController::isExistBuildByTypeLv(int type, int level) const {
    return std::any_of(buildingRecords().begin(), buildingRecords().end(), [&](const auto& each) {
        return typeOf(each.first) == type && each.second.level >= level && each.second.isStanding();
    });
}

int FunBuildController::getBuildNumByType(int type) const {
    // Counts records in any state, including buildings that are under construction or about to be
    // removed.
    return static_cast<int>(
        std::count_if(buildingRecords().begin(), buildingRecords().end(), [&](const auto& each) { return typeOf(each.first) == type; }));
}

int FunBuildController::getBuildIdByPos(int plot) const {
    for (const auto& [id, building] : buildingRecords())
        if (building.pos == plot) return id;
    return 0;
}

int FunBuildController::getBuildKey(int type, int plot) {
    constexpr int plots = 1000;
    // A plot of 1000 or more would run into the type's digits, so it is refused. The limit on the
    // type also prevents overflow: the largest type allowed is 2147482, which gives at most
    // 2147482999. Callers must expect -1.
    const bool fits = type >= 0 && type < INT_MAX / plots && plot >= 0 && plot < plots;
    return fits ? type * plots + plot : -1;
}

std::string FunBuildController::getBuildByPos(int plot) {
    const auto listed = [](const auto& types) {
        std::string list;
        for (int type : types) list += (list.empty() ? "" : ";") + std::to_string(type);
        return list;
    };
    // The result has the form that `orderBuild` splits again: types separated by semicolons.
    return plot >= rules::firstOuterPlot ? listed(rules::outerBuildings) : listed(rules::innerBuildings);
}

std::string FunBuildController::orderBuild(const std::string& types) const {
    std::vector<std::string> list = CCCommonUtils::splitString(types, ";");
    // Puts the unlocked types first and keeps the given order within both groups. If only `b` is
    // locked, `a;b;c` becomes `a;c;b`.
    std::stable_partition(list.begin(), list.end(), [](const std::string& type) {
        return FunBuildInfo(CCRapidXMLParser::getInstance()->getObjectByKey(type)).isUnLock();
    });
    std::string ordered;
    for (const std::string& type : list) ordered += (ordered.empty() ? "" : ";") + type;
    return ordered;
}

std::string FunBuildController::getTalkTips() const {
    enum Tips { AtAnyTime, ResearchIdle, MarchesOut, WorkshopIdle, BuildersIdle, Wounded };
    const auto isIdle = [](int queueType) { return queues()->canMakeItemByType(queueType, 1) != QueueController::none; };
    const auto numberOf = [](const std::string& tip, const char* key) { return text::toInt(CCCommonUtils::getPropById(tip, key)); };
    const auto tips = [this](int type) {
        // Look the type up with `find`, because this method is const and the table may have no
        // tips of that type.
        const auto found = m_talkTips.find(type);
        return found == m_talkTips.end() ? std::vector<std::string>() : found->second;
    };

    std::vector<std::string> candidates;
    const auto addAll = [&](int type) {
        for (const std::string& tip : tips(type)) candidates.push_back(tip);
    };
    if (isIdle(QUEUE_BUILDING))
        for (const std::string& tip : tips(BuildersIdle))
            if (getBuildNumByType(numberOf(tip, "accept1")) > 0) candidates.push_back(tip);
    if (isIdle(QUEUE_RESEARCH) && getBuildNumByType(FUN_BUILD_COLLEGE) > 0) addAll(ResearchIdle);
    for (const std::string& tip : tips(WorkshopIdle)) {
        const int workshop = numberOf(tip, "accept1"), queueType = CCCommonUtils::getQueueTypeByBuildType(workshop);
        // -1 means that the building has no queue type, so the tip cannot apply.
        if (queueType == -1 || !isIdle(queueType) || getBuildNumByType(workshop) < 1) continue;
        // A queue is not idle while its trained soldiers wait to be collected.
        if (queues()->getCanRecQidByType(queueType) == QueueController::none) candidates.push_back(tip);
    }
    if (world()->getCurrentMarchCount() >= WorldController::getMaxMarchCount())
        for (const std::string& tip : tips(MarchesOut)) {
            const int from = numberOf(tip, "accept1"), to = numberOf(tip, "accept2");
            const double power = data()->playerInfo.armyPower;
            // The lower limit is included and the upper one is not: with 1000 and 5000, the tip
            // applies to a power of 1000 but not to 5000. An upper limit of 0 means no limit, and
            // a lower limit of 0 or less makes the tip apply to any power.
            if (from <= 0 || (power >= from && (to == 0 || power < to))) candidates.push_back(tip);
        }
    if (armies()->getTotalDead() > 0 && isIdle(QUEUE_HEALING)) addAll(Wounded);
    // General tips are only a fallback, so they never compete with a tip that fits the situation.
    if (candidates.empty()) addAll(AtAnyTime);
    if (candidates.empty()) return "";
    return lang(CCCommonUtils::getPropById(candidates[data()->getRand(0, static_cast<int>(candidates.size()))], "content"));
}

// Updates from the server

void FunBuildController::pushBuildQueue(const Dictionary* job) {
    const int buildingId = getBuildKey(job->intForKey("itemId"), job->intForKey("pos"));
    const auto building = buildingRecords().find(buildingId);
    if (building == buildingRecords().end()) return;
    // A building under construction gets the row of level 1. One that stands at level 4 gets the
    // row of level 5.
    const int level = building->second.isBeingBuilt() ? 0 : building->second.level;
    Dictionary* row = rowOfLevel(building->second.type, level + 1);
    // An empty row adds nothing, so any entry that is already there stays.
    if (row->count()) data()->nextLevelList[buildingId] = FunBuildInfo(row);
}

void FunBuildController::initSetUpBuildingInfo(Dictionary* row) {
    data()->nextLevelList[getBuildKey(row->intForKey("itemId"), row->intForKey("pos"))] = FunBuildInfo(row);
}

void FunBuildController::clearUpBuildingInfo(int buildingId) {
    // Erase first, because `pushBuildQueue` adds nothing if the building or the row is missing,
    // and the outdated entry would then remain.
    data()->nextLevelList.erase(buildingId);
    pushBuildQueue(rowOf({{"itemId", typeOf(buildingId)}, {"pos", plotOf(buildingId)}}));
}

void FunBuildController::takeRecord(int buildingId, Dictionary* news) {
    FunBuildInfo& building = buildingRecords()[buildingId];
    // Remember the old level for the castle's check at the end, since the next steps overwrite it.
    const int level = building.level;
    // Apply the table's row before the server's entry, so that the server's value wins where both
    // set the same field.
    building.SetInfoFromXml(rowOfLevel(typeOf(buildingId), news->intForKey("level")));
    data()->nextLevelList.erase(buildingId);
    building.SetInfoFromServer(news);
    building.itemId = buildingId;
    // An empty list tells `Booking::refund` that this record has been replaced. If an earlier job
    // is refused later, its old copy of the building is then not restored over this one.
    building.bookings.clear();
    const double ofQueue = queues()->getFinishTimeByKey(std::to_string(buildingId));
    // The queue's end time takes precedence if there is one. Otherwise the building keeps its own
    // end time only while that lies in the future. With a world time of 1000 and 0 from the queue,
    // 1200 stays, but 900 becomes 0 and the building returns to its normal state.
    if (ofQueue > 0 || building.updateTime <= data()->getWorldTime()) building.updateTime = ofQueue;
    if (building.updateTime == 0)
        building.state = BUILD_STATE_NORMAL;
    else if (building.level == 0)
        building.state = BUILD_STATE_CREATE;
    else
        building.state = building.opType == BUILD_OPERATION_DESTROY ? BUILD_STATE_DESTROY : BUILD_STATE_UPGRADING;
    // Announce the castle's new level here, because no job ends on the client if only the server has raised it.
    if (building.type == FUN_BUILD_CASTLE && building.level != level) post("msg_funbuild_open");
}

void FunBuildController::retDataFromServer(Dictionary* state) {
    const Array* list = state->arrayForKey("building");
    if (!list) return;
    // An empty list does not count as the awaited one, so the flag stays as it is.
    if (list->count()) m_isListOwed = false;
    std::map<int, bool> listed;
    for (unsigned i = 0; i < list->count(); ++i) {
        Dictionary* news = list->dictAt(i);
        if (!news) continue;
        // The full list names the building's type `type`, whereas the entries in `retSetData` use
        // `itemId`.
        const int id = getBuildKey(news->intForKey("type"), news->intForKey("pos"));
        // `getBuildKey` refuses types and plots out of range. Such an entry must not create a
        // record.
        if (id < 0) continue;
        takeRecord(id, news);
        listed[id] = true;
    }
    // Remove buildings that are not in the list, for example because the connection was lost before the server could add them. Ignore an
    // empty list, because every city has buildings.
    for (auto& [id, building] : buildingRecords())
        if (!listed.empty() && !listed.count(id)) building.state = BUILD_STATE_REMOVE;
    updateAllOutPut();
    updateHavestPush(0);
    post("_msg_transition_finished");
}

void FunBuildController::retSetData(Dictionary* news) {
    // Resources are taken even if the answer contains no buildings.
    if (Dictionary* resources = news->dictForKey("resource")) data()->resourceInfo.setResourceData(resources);
    const Array* list = news->arrayForKey("building");
    // Ignore an empty list, because every city has buildings.
    if (!list || !list->count()) return;
    m_isListOwed = false;
    const double powerBefore = data()->playerInfo.buildingPower;
    for (unsigned i = 0; i < list->count(); ++i) {
        Dictionary* entry = list->dictAt(i);
        const auto building =
            entry ? buildingRecords().find(getBuildKey(entry->intForKey("itemId"), entry->intForKey("pos"))) : buildingRecords().end();
        // Skip buildings that are unknown or not waiting for an answer. This function therefore
        // never adds a building.
        if (building == buildingRecords().end() || !building->second.awaitingServer) continue;
        // If the job has ended or was stopped on the server, free its queue. Otherwise, the client would raise the building's level once
        // more.
        const int qid = queues()->getQueueQidByKey(std::to_string(building->first));
        // Do this before `takeRecord`, which would otherwise copy the end time of the old job from
        // the queue.
        if (entry->intForKey("level") > building->second.level || !entry->intForKey("updateTime")) queues()->startFinishQueue(qid);
        // Add only the difference to the player's power: if the building goes from 500 to 560, the
        // total rises by 60.
        const int power = building->second.power;
        takeRecord(building->first, entry);
        data()->playerInfo.buildingPower += building->second.power - power;
        // The state `BUILD_STATE_CHANGE2` lasts until the city's next tick, which removes the sign of the old job.
        if (building->second.state == BUILD_STATE_NORMAL) building->second.state = BUILD_STATE_CHANGE2;
    }
    // A record that is still marked was not settled by the list, so it is removed. `std::exchange`
    // sets its power to 0 while subtracting it, so the same power cannot be subtracted again.
    for (auto& [id, building] : buildingRecords()) {
        if (!building.awaitingServer) continue;
        building.awaitingServer = false;
        building.level = 0;
        data()->playerInfo.buildingPower -= std::exchange(building.power, 0);
        building.state = BUILD_STATE_REMOVE;
    }
    if (data()->playerInfo.buildingPower != powerBefore) post("msg_collect_soldier_add_power");
    updateAllOutPut();
}

void FunBuildController::initOpenTile(Array* plots) {
    const auto isOpen = [plots](int plot) {
        for (unsigned i = 0; i < plots->count(); ++i)
            if (plots->intAt(i) == plot) return true;
        return false;
    };
    // A block counts as opened only if all its plots are listed. If it has plots 5 and 6 and the
    // list contains just 5, it stays closed, unless its state already says that it is open.
    for (auto& [id, block] : bigTiles) {
        const std::vector<int> own = block.plots();
        if (block.state == TILE_OPEN || std::all_of(own.begin(), own.end(), isOpen)) endOpenTile(rowOf({{"id", id}}));
    }
}

void FunBuildController::checkFreeTime(bool force) {
    int& freeTime = data()->buildingFreeTime;
    const int base = constants.freeTime;
    // Without running VIP time, the plain base applies, whatever `force` says.
    if (data()->getWorldTime() >= data()->playerInfo.vipEndTime) {
        freeTime = base;
    } else if (force || freeTime == base) {
        // Without `force`, this is reached only while the value still equals the base. If the base
        // is 300 and the value has already been raised to 600, a call with false leaves 600.
        freeTime = rules::freeSeconds(base, VipUtil::getCurVipValueByKey("speedup"));
    }
}

// Soldiers in the city

const FunBuildController::SoldierPath& FunBuildController::soldierPath(int plot) {
    // Many paths end with the same stretch, so `gate` and `street` are written once and appended
    // where needed. A path that uses both takes `street` first.
    static const std::vector<Point> gate{{700, 1020}, {540, 920}, {320, 900}, {220, 790}};
    static const std::vector<Point> street{{1450, 1380}, {1310, 1380}, {970, 1210}, {970, 1150}};
    const auto by = [](std::vector<Point> points, std::initializer_list<const std::vector<Point>*> ways, std::vector<int> timings) {
        // `points` is a copy, so appending leaves the shared stretches unchanged. Plot 7 gets 3
        // points of its own and 4 of `gate`, 7 in total. There are fewer timings than points, here
        // 4, so do not index the two lists in parallel.
        for (const auto* way : ways) points.insert(points.end(), way->begin(), way->end());
        return SoldierPath{points, timings};
    };
    static const std::map<int, SoldierPath> paths{
        {6, by({{2010, 1130}, {1020, 615}, {720, 570}}, {}, {1010})},
        {7, by({{450, 1290}, {490, 1210}, {670, 1120}}, {&gate}, {600, 600, 600, 900})},
        {8, by({{440, 970}, {540, 920}, {320, 900}, {220, 790}}, {}, {900})},
        {9, by({{680, 1190}, {720, 1150}}, {&gate}, {700, 700, 900})},
        {10, by({{700, 900}, {800, 850}, {320, 900}, {250, 800}}, {}, {1000})},
        {11, by({{940, 1020}, {1000, 990}, {920, 930}}, {&gate}, {800, 800, 800, 900})},
        {12, by({{1210, 1640}, {1280, 1600}, {1080, 1480}, {1090, 1270}, {970, 1210}, {970, 1150}}, {&gate},
                {300, 300, 300, 500, 500, 500, 500, 900})},
        {13, by({{1370, 1480}, {1510, 1410}}, {&street, &gate}, {400, 400, 400, 400, 400, 400, 400, 900})},
        {14, by({{1670, 1550}, {1730, 1520}}, {&street, &gate}, {300, 300, 300, 300, 300, 300, 400, 900})},
        {15, by({{1630, 1350}, {1690, 1320}, {1630, 1290}}, {&street, &gate}, {500, 500, 500, 500, 500, 500, 500, 500, 900})},
        {16, by({{1870, 1470}, {1900, 1410}, {1810, 1380}, {1630, 1470}}, {&street, &gate},
                {400, 400, 400, 400, 400, 400, 400, 400, 400, 900})},
        {52, by({{1020, 650}, {720, 570}}, {}, {1010})},
        {53, by({{1300, 805}, {1020, 615}, {720, 570}}, {}, {1010})},
    };
    // A plot without a path gets this empty one. Because it is static, like the table, the
    // returned reference stays valid after the call.
    static const SoldierPath none;
    const auto found = paths.find(plot);
    return found == paths.end() ? none : found->second;
}

const std::vector<Point>& FunBuildController::soldierSquares() {
    // Built at the first call and then shared by all callers, which is why it is returned as
    // const.
    static const std::vector<Point> squares{{2095, 1904}, {2204, 1965}, {1640, 1675}, {1734, 1727},
                                            {1434, 1561}, {1528, 1613}, {1160, 1380}, {1300, 1455}};
    return squares;
}

}
