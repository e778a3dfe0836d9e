#include <cmath>
#include <set>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/net/request/city.h"
#include "Classes/net/request/troops.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"

// Output of the buildings, food consumption of the soldiers, and collecting.

namespace game {

namespace {
constexpr int hour = 3600;
constexpr int fullStoresNoticeId = 99;
constexpr int soonFull = 60;
/// Minimum number of seconds between two updates of the HUD if only the food has changed.
constexpr int longestQuiet = 60;
/// If no frame has run for more than this many seconds, the game asks the server for the amounts.
constexpr int longestPause = 60;

/// Ids of the buildings whose output is being collected. Until the server answers, their records still contain that output.
std::set<int> s_collecting;

std::map<int, FunBuildInfo>& buildingRecords() { return data()->buildingList; }
const FunBuildInfo* findProducer(int buildingId) {
    const FunBuildInfo* building = findBuilding(buildingId);
    return building && productOf(building->type) ? building : nullptr;
}
double factorOf(ResourceType resource) { return rules::outputFactor(static_cast<int>(resource), effectValue); }

/// Returns a field's or quarry's output from its last count until `until`. `usual` is its output per hour without bonuses.
rules::Output production(const FunBuildInfo& building, int usual, double until) {
    return {usual * factorOf(*productOf(building.type)),
            static_cast<double>(building.store),
            building.refreshTime,
            until,
            building.effectTime,
            static_cast<double>(buildings()->constants.boostPercent)};
}

/// Returns the building's record or, if its construction or upgrade has ended by now, the record of its next level. The server counts the
/// new level from that moment on; the client may complete the job a little later.
const FunBuildInfo& grown(const FunBuildInfo& building) {
    const bool isEnded = building.state == BUILD_STATE_UPGRADING_END || building.state == BUILD_STATE_CREATE_END;
    const bool isGrowing = building.state == BUILD_STATE_UPGRADING || building.state == BUILD_STATE_CREATE;
    if (!isEnded && (!isGrowing || building.updateTime > now())) return building;
    const auto next = data()->nextLevelList.find(building.itemId);
    return next == data()->nextLevelList.end() ? building : next->second;
}
}

/// Completes the jobs whose time is up while the world map is on the screen. In the city, its scene does so.
void FunBuildController::advanceOnMap() {
    WorldMapView* map = WorldMapView::instance();
    if (!data()->isInitFinish || !map || ImperialScene::current()) return;
    const int castle = getMainCityLv();
    advance([](int id, Turn turn) {
        // Announce the building, because the player does not see it here.
        if (turn == Turn::Built || turn == Turn::Raised) hintDone(data()->buildingList.at(id));
    });
    // Reload the map's tiles, which show the city's level.
    if (getMainCityLv() != castle) map->getMap()->updateDynamicMap(DynamicTiledMap::lastCentre);
}

int FunBuildController::getOutPut(int buildingId, bool capped) const {
    const FunBuildInfo* building = findProducer(buildingId);
    if (!building) return 0;
    const double output = production(*building, building->para1, now()).held();
    return wholeNumber(capped ? std::min<double>(output, building->para2) : output);
}

int FunBuildController::getMaxOutPut(int buildingId) const {
    const FunBuildInfo* building = findProducer(buildingId);
    return building ? building->para2 : 0;
}

bool FunBuildController::canShowOutPut(int buildingId) const {
    return getOutPut(buildingId, true) >= static_cast<int>(static_cast<double>(constants.collectPercent) * getMaxOutPut(buildingId) / 100);
}

bool FunBuildController::isFullOutPut(int buildingId) const { return getOutPut(buildingId, true) >= getMaxOutPut(buildingId); }

float FunBuildController::getOutPutPerSecond(int buildingId) const {
    const FunBuildInfo* building = findProducer(buildingId);
    if (!building) return 0;
    const double perSecond = static_cast<double>(building->para1) / hour * factorOf(*productOf(building->type));
    return static_cast<float>(std::min<double>(perSecond, building->para2));
}

int FunBuildController::getFullCostTime(int buildingId) const {
    const float perSecond = getOutPutPerSecond(buildingId);
    const int missing = getMaxOutPut(buildingId) - getOutPut(buildingId, true);
    return missing > 0 && perSecond > 0 ? wholeNumber(missing / perSecond) : 0;
}

int FunBuildController::getCanBoostBuild(int type) const {
    const FunBuildInfo* best = nullptr;
    for (const auto& [id, building] : buildingRecords())
        if (building.type == type && building.state == BUILD_STATE_NORMAL && building.effectTime < now() &&
            (!best || building.level > best->level))
            best = &building;
    return best ? best->itemId : 0;
}

void FunBuildController::boostOutput(int buildingId, int itemId, Outcome outcome) {
    constexpr int aDay = 86399;
    const FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return;
    // If the server's answer does not contain the building, start its boost here.
    outcome.granted([this, buildingId] {
        const FunBuildInfo* boosted = findBuilding(buildingId);
        if (boosted && boosted->effectTime <= now()) startBoost(buildingId, now() + aDay);
    });
    if (itemId)
        request::boostOutputWithItem(building->uuid, itemId, outcome);
    else
        request::boostOutputForGold(building->uuid, building->para3, outcome);
}

void FunBuildController::startBoost(int buildingId, double endTime) {
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return;
    if (building->type != FUN_BUILD_STONE) {
        // The output so far was produced without the boost: store it, and count the rest from now on.
        building->store = getOutPut(buildingId, true);
        building->refreshTime = now();
    }
    building->effectTime = endTime;
    post("msg_build_function_effect", Integer::create(buildingId));
}

// Collecting a building's output

bool FunBuildController::startGetFunBuildProduct(int buildingId, Outcome outcome) {
    const FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return false;
    if (!s_collecting.insert(buildingId).second) return true;
    outcome.releasing([buildingId] { s_collecting.erase(buildingId); });
    // Keep the amount for the animation, because the answer empties the building.
    outcome.granted([buildingId, held = getOutPut(buildingId, true)] { scenes()->onFlyOutPut(buildingId, held); });
    request::collectOutput(building->uuid, outcome);
    requestBuildingsIfNeeded();
    return true;
}

void FunBuildController::endGetFunBuildProduct(Dictionary* resources) {
    if (!resources) return;
    data()->resourceInfo.setResourceData(resources);
    updateHavestPush(0);
}

void FunBuildController::resetBuildingResInfoAfterCollect(Dictionary* news) {
    const auto building = buildingRecords().find(getBuildKey(news->intForKey("itemId"), news->intForKey("pos")));
    if (building == buildingRecords().end()) return;
    building->second.store = news->intForKey("store");
    building->second.refreshTime = news->doubleForKey("refreshTime");
}

void FunBuildController::refreshResTime(Dictionary* news) {
    const Array* list = news->arrayForKey("refreshBuildings");
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (Dictionary* entry = list->dictAt(i)) resetBuildingResInfoAfterCollect(entry);
    updateHavestPush(0);
}

// Output and consumption of the whole city

void FunBuildController::updateAllOutPut() {
    if (!data()->isInitFinish) return;
    foodPerSecond = -static_cast<double>(armies()->getTotalUpKeep()) / secondsPerDay;
    outputPerHour.clear();
    outputPerSecond.clear();
    for (const auto& [id, building] : buildingRecords())
        if (const auto product = productOf(building.type); product && building.isStanding()) outputPerHour[*product] += building.para1;
    for (const auto& [resource, amount] : outputPerHour) outputPerSecond[resource] = amount * factorOf(resource) / hour;
}

void FunBuildController::updateResPreSed(float) {
    checkFreeTime(false);
    advanceOnMap();
    updateAllOutPut();
    correctAfterPause();
    const int seconds = secondsToFeed();
    consumeFood(seconds);
    carryStone();
    if (std::abs(resourceChanges[static_cast<int>(ResourceType::Food)]) >= 1 && m_quietSeconds >= longestQuiet) {
        post("city_resources_update");
        m_quietSeconds = 0;
        resourceChanges[static_cast<int>(ResourceType::Food)] = 0;
    }
    m_quietSeconds += seconds;
}

/// Requests the amounts if no frame has run for long, for example because the computer was suspended. What the game adds for this time may
/// be wrong: the server may have sent amounts that already include it, or a bonus has ended meanwhile.
void FunBuildController::correctAfterPause() const {
    if (data()->isInitFinish && m_lastMeal && now() - m_lastMeal > longestPause) request::troopsAndResources();
}

int FunBuildController::secondsToFeed() {
    const int last = std::exchange(m_lastMeal, now()), known = std::exchange(m_knownNews, data()->resourceInfo.news);
    // Amounts that the server has sent since the last call already include what the soldiers ate before.
    return known == m_knownNews ? std::max(1, m_lastMeal - last) : 1;
}

void FunBuildController::consumeFood(int seconds) {
    ResourceInfo& held = data()->resourceInfo;
    m_eaten += foodPerSecond * seconds;
    int change = static_cast<int>(m_eaten);
    m_eaten -= change;
    if (const int depot = getMaxLvBuildByType(FUN_BUILD_WAREHOUSE); depot && change < 0) {
        const auto& paras = buildingRecords().at(depot).paras;
        const auto kept = paras.find(rules::safeColumn(static_cast<int>(ResourceType::Food)));
        const double safe = kept == paras.end() ? 0 : text::toDouble(kept->second);
        const int spare = held.amount(ResourceType::Food) - rules::safeAmount(safe, effectValue);
        if (spare <= 0) {
            change = 0;
            m_eaten = 0;
        } else if (seconds > 1) {
            change = std::max(change, -spare);
        }
    }
    resourceChanges[static_cast<int>(ResourceType::Food)] += change;
    held.setAmount(ResourceType::Food, std::max(0, held.amount(ResourceType::Food) + change));
}

/// Adds the quarries' output to the player's stone after each full minute of server time, as the server does.
void FunBuildController::carryStone() {
    constexpr int minute = 60;
    // While a log-in state is being applied, the stone may be new and the quarries still old.
    if (!data()->isInitFinish || InitDataParse::isRunning()) return;
    const double until = now() - now() % minute;
    for (auto& [id, quarry] : buildingRecords()) {
        if (quarry.type != FUN_BUILD_STONE || quarry.refreshTime >= until) continue;
        const FunBuildInfo& present = grown(quarry);
        const rules::Output output = production(quarry, present.para1, until);
        quarry.refreshTime = until;
        // Skip a quarry that is under construction, or whose start time the server has not sent yet.
        if (present.isBeingBuilt() || output.since <= 0) continue;
        quarry.store = 0;
        ResourceInfo& held = data()->resourceInfo;
        held.setAmount(ResourceType::Stone, plus(held.amount(ResourceType::Stone), output.delivered()));
        post("city_resources_update", Boolean::create(false));
    }
}

void FunBuildController::addOutPut(int seconds) {
    ResourceInfo& held = data()->resourceInfo;
    for (ResourceType resource : {ResourceType::Wood, ResourceType::Food, ResourceType::Iron, ResourceType::Stone}) {
        float anHour = 0;
        for (const auto& [id, building] : buildingRecords())
            if (productOf(building.type) == resource && building.isStanding()) anHour += static_cast<float>(building.para1);
        const int made = wholeNumber(anHour * static_cast<float>(factorOf(resource)) / hour * static_cast<float>(seconds));
        held.setAmount(resource, held.amount(resource) + made);
    }
    post("city_resources_update");
}

void FunBuildController::updateHavestPush(int buildingId) {
    if (buildingId) {
        const int full = now() + getFullCostTime(buildingId);
        if (m_fullNoticeTime >= full) return;
        m_fullNoticeTime = full;
    } else {
        int longest = 0;
        for (const auto& [id, building] : buildingRecords())
            if (building.state == BUILD_STATE_NORMAL && building.type != FUN_BUILD_STONE) longest = std::max(longest, getFullCostTime(id));
        m_fullNoticeTime = longest > soonFull ? now() + longest : 0;
    }
    CCDevice::cancelNotice(fullStoresNoticeId);
    if (!m_fullNoticeTime) return;
    for (const auto& setting : data()->pushSettings)
        if (setting->type == NoticesOfFullFields && setting->status == 1)
            CCDevice::pushNotice(fullStoresNoticeId, m_fullNoticeTime - now(), lang(texts::collectFromFullFields),
                                 std::to_string(setting->sound), "14");
}

}
