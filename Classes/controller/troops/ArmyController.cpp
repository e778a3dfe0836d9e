#include "Classes/controller/troops/ArmyController.h"

#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/net/request/troops.h"

namespace game {

namespace {
ArmyController* s_instance = nullptr;

void forget() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}
PurgeAtLogOut s_purge(&forget);

float effect(int id) { return CCCommonUtils::getEffectValueByNum(id); }
int armOf(const ArmyInfo& kind) { return text::toInt(CCCommonUtils::getPropById(kind.armyId, "arm")); }

template <class Table, class Number>
int sum(const Table& table, Number number) {
    int total = 0;
    for (const auto& entry : table) total += number(entry.second);
    return total;
}

template <class Table>
auto* find(Table& table, const std::string& id) {
    auto found = table.find(id);
    return found == table.end() ? nullptr : &found->second;
}

float upkeepShare() { return std::max(0.0f, 1 - effect(316) / 100); }

void tellNumbers() {
    auto* center = news();
    center->postNotification("armyNumChange");
    center->postNotification("msg_troops_change");
}

int paraOf(int buildingId, int FunBuildInfo::*para) {
    auto found = data()->buildingList.find(buildingId);
    return found == data()->buildingList.end() ? 0 : found->second.*para;
}
}

ArmyController* ArmyController::getInstance() {
    if (!s_instance) s_instance = new ArmyController;
    return s_instance;
}

// Numbers

int ArmyController::getTotalArmy() const {
    return sum(data()->armyList, [](const ArmyInfo& kind) { return kind.free + kind.march; });
}

int ArmyController::getTotalFree() const {
    return sum(data()->armyList, [](const ArmyInfo& kind) { return kind.free; });
}

int ArmyController::getTotalFreeByType(int arm) const {
    return sum(data()->armyList, [arm](const ArmyInfo& kind) { return kind.free && armOf(kind) == arm ? kind.free : 0; });
}

int ArmyController::getTotalTreat() const {
    return sum(data()->treatList, [](const TreatInfo& wounded) { return wounded.heal; });
}

int ArmyController::getTotalDead() const {
    return sum(data()->treatList, [](const TreatInfo& wounded) { return wounded.dead; });
}

int ArmyController::getFortTotalCount() const {
    return sum(data()->fortList, [](const ArmyInfo& kind) { return kind.free; });
}

std::vector<int> ArmyController::getSoldierSqerNum() const {
    constexpr int squareSize = 9000, mostSquares = 2;
    std::vector<int> squares, soldiers;
    for (int arm : {2, 1, 3, 4}) {
        soldiers.push_back(getTotalFreeByType(arm));
        squares.push_back(std::min(mostSquares, soldiers.back() / squareSize + 1));
    }
    squares.insert(squares.end(), soldiers.begin(), soldiers.end());
    return squares;
}

// Room, costs and times

int ArmyController::getMaxNumByType(int room, bool raw) const {
    static constexpr int types[] = {410000, FUN_BUILD_WALL, FUN_BUILD_HOSPITAL};
    if (room < Training || room > Hospital) return 0;
    int places = 0;
    for (const auto& [id, building] : data()->buildingList)
        if (id / 1000 == types[room]) places += building.para1;
    if (raw || room == Training) return places;
    if (room == Traps) return static_cast<int>((places + effect(60)) * (1 + effect(61) / 100));
    return static_cast<int>(std::ceil((places + effect(320)) * (1 + effect(321) / 100)));
}

int ArmyController::getTrainTime(int count, const ArmyInfo& kind, int buildingId) const {
    const double seconds = static_cast<double>(count) * kind.time;
    if (!kind.isArmy) return static_cast<int>(seconds / (1 + paraOf(buildingId, &FunBuildInfo::para3) / 100.0 + effect(330) / 100));
    const int arm = armOf(kind);
    const float ofArm = arm >= 1 && arm <= 8 ? effect(311 + (arm - 1) / 2) : 0;
    return static_cast<int>(seconds / (1 + (paraOf(buildingId, &FunBuildInfo::para2) + ofArm + effect(310)) / 100));
}

int ArmyController::getTreatTime(int count, const TreatInfo& wounded) const {
    const ArmyInfo* kind = find(data()->armyList, wounded.armyId);
    return kind ? static_cast<int>(std::ceil(static_cast<float>(count) * kind->time * kind->healTime / 1000 / (1 + effect(323) / 100))) : 0;
}

int ArmyController::treatCost(int count, const TreatInfo& wounded, int ArmyInfo::*cost) const {
    const ArmyInfo* kind = find(data()->armyList, wounded.armyId);
    return kind ? static_cast<int>(static_cast<double>(count) * (kind->*cost) * kind->healRes / 100 * (1 - effect(324) / 100)) : 0;
}

int ArmyController::getTreatWood(int count, const TreatInfo& wounded) const { return treatCost(count, wounded, &ArmyInfo::wood); }
int ArmyController::getTreatFood(int count, const TreatInfo& wounded) const { return treatCost(count, wounded, &ArmyInfo::food); }
int ArmyController::getTreatIron(int count, const TreatInfo& wounded) const { return treatCost(count, wounded, &ArmyInfo::iron); }
int ArmyController::getTreatStone(int count, const TreatInfo& wounded) const { return treatCost(count, wounded, &ArmyInfo::stone); }

int ArmyController::getTotalUpKeep() const {
    float upkeep = 0;
    for (const auto& [id, kind] : data()->armyList) upkeep += (kind.free + kind.march) * kind.upkeep;
    return static_cast<int>(std::ceil(upkeep * upkeepShare()));
}

int ArmyController::getUpKeep(const ArmyInfo& kind) const {
    return static_cast<int>(std::ceil((kind.free + kind.march) * kind.upkeep * upkeepShare()));
}

float ArmyController::getLoad(const ArmyInfo& kind, bool withGeneral, int count) const {
    return static_cast<float>(static_cast<double>(count) * kind.load * (1 + CCCommonUtils::getEffectValueByNum(223, withGeneral) / 100.0));
}

// The server's news

void ArmyController::refreshArmyFreeNum(Dictionary* news) {
    if (ArmyInfo* kind = find(data()->armyList, news->stringForKey("id"))) {
        kind->free = news->intForKey("free");
        if (news->has("march")) kind->march = news->intForKey("march");
    }
    tellNumbers();
}

void ArmyController::refreshFortFreeNum(Dictionary* news) {
    if (ArmyInfo* kind = find(data()->fortList, news->stringForKey("id"))) kind->free = news->intForKey("free");
}

void ArmyController::refreshTreatDeadNum(Dictionary* news) {
    auto& table = data()->treatList;
    const std::string id = news->stringForKey("id");
    if (TreatInfo* wounded = find(table, id))
        wounded->dead = news->intForKey("dead");
    else
        table.emplace(id, TreatInfo(news));
}

void ArmyController::refreshTreat(Dictionary* news) {
    TreatInfo* wounded = find(data()->treatList, news->stringForKey("id"));
    if (!wounded) return;
    const int dead = news->intForKey("dead");
    const ArmyInfo* kind = find(data()->armyList, wounded->armyId);
    if (kind && dead < wounded->dead) data()->playerInfo.armyPower += std::floor((wounded->dead - dead) * kind->power);
    wounded->dead = dead;
    wounded->heal = 0;
}

void ArmyController::resetFortPower() {
    double& power = data()->playerInfo.fortPower;
    power = 0;
    for (const auto& [id, kind] : data()->fortList) power += std::floor(kind.free * kind.power);
}

// Healing

void ArmyController::setTreatEndTime(int time) {
    if (time == 0) {
        for (auto& [id, wounded] : data()->treatList) {
            if (ArmyInfo* kind = find(data()->armyList, id)) kind->free += wounded.heal;
            wounded.heal = 0;
        }
        CCCommonUtils::flyHint("hospital_icon.png", lang("220246"), lang("220247"));
        tellNumbers();
        post("go.to.healthing");
    }
    m_treatFinishTime = time;
}

void ArmyController::cancelTreate() {
    m_treatFinishTime = 0;
    for (auto& [id, wounded] : data()->treatList) wounded.dead += std::exchange(wounded.heal, 0);
}

// The end of a job

void ArmyController::startFinishForce(const std::string& id, const std::string& queueUuid, int buildingId) {
    if (ArmyInfo* kind = find(data()->armyList, id)) kind->finishTime = 0;
    request::collectSoldiers(buildingId, buildingId / 1000, text::toInt(id), text::toInt(queueUuid));
}

void ArmyController::startFinishFort(const std::string& id, const std::string& queueUuid) {
    if (ArmyInfo* kind = find(data()->fortList, id)) kind->finishTime = 0;
    request::collectTraps(text::toInt(id), text::toInt(queueUuid));
}

void ArmyController::startFinishHospital(const std::string&) {
    request::Troops troops;
    for (const auto& [id, wounded] : data()->treatList)
        if (wounded.heal > 0) troops.emplace_back(text::toInt(id), wounded.heal);
    request::collectHealed(troops);
    m_treatFinishTime = 0;
}

}
