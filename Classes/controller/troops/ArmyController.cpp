/*
 * Keeps the client's view of soldiers, traps and wounded: it counts them, works out capacities,
 * times and costs, applies server updates and sends requests to collect finished units. The tables
 * live in `data()`; the controller itself adds the end time of healing and a record of power
 * credited early. That record links `advancePower`, `setFreeWithPower` and `afterCollecting`:
 * power may be added before the server confirms the units, and is taken back when the real number
 * arrives or the request fails. Code that changes numbers and power together must keep to this
 * path, or units are counted twice.
 */
#include "Classes/controller/troops/ArmyController.h"

#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/askForStateIfRefused.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/net/request/troops.h"

namespace game {

namespace {
ArmyController* s_instance = nullptr;

// Clearing the pointer lets the next `getInstance` build a fresh controller. Callbacks that
// outlive the old one test `s_instance` before they use it.
void forget() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}
PurgeAtLogOut s_purge(&forget);

// Returns a reference, so adding to the result changes the player's power directly. Soldiers and
// traps have separate totals.
double& powerOf(const ArmyInfo& kind) { return kind.isArmy ? data()->playerInfo.armyPower : data()->playerInfo.fortPower; }

template <class Table, class Number>
int sum(const Table& table, Number number) {
    int total = 0;
    for (const auto& entry : table) total = plus(total, number(entry.second));
    return total;
}

// Returns a pointer into the table, so changes reach the stored entry, or null if the id is
// unknown. Unlike `operator[]` it never adds an entry.
template <class Table>
auto* find(Table& table, const std::string& id) {
    auto found = table.find(id);
    return found == table.end() ? nullptr : &found->second;
}

// The second argument selects which parameter to read. A building that is not found counts as 0.
int paraOf(int buildingId, int FunBuildInfo::*para) {
    const FunBuildInfo* building = findBuilding(buildingId);
    return building ? building->*para : 0;
}
}

ArmyController* ArmyController::getInstance() {
    if (!s_instance) s_instance = new ArmyController;
    return s_instance;
}

// Look-ups

ArmyInfo* ArmyController::findSoldiers(const std::string& id) { return find(data()->armyList, id); }
ArmyInfo* ArmyController::findTraps(const std::string& id) { return find(data()->fortList, id); }
TreatInfo* ArmyController::findWounded(const std::string& id) { return find(data()->treatList, id); }

// Reads entries of the form `level;id`, separated by `|`. For `1;A|5;B|1;C` the ascending order is
// A, C, B and the result is B, C, A. Malformed entries and unknown types are left out.
std::vector<std::string> ArmyController::getCreateSoldierIds(const std::string& list, bool forTraps) const {
    auto& kinds = forTraps ? data()->fortList : data()->armyList;
    std::vector<std::string> ids;
    for (const std::string& entry : CCCommonUtils::splitString(list, "|")) {
        const std::vector<std::string> levelAndId = CCCommonUtils::splitString(entry, ";");
        ArmyInfo* kind = levelAndId.size() >= 2 ? find(kinds, levelAndId[1]) : nullptr;
        if (!kind) continue;
        // Written into the shared table even though the method is const, because the sort below
        // reads it from there.
        kind->unlockOrder = text::toInt(levelAndId[0]);
        ids.push_back(levelAndId[1]);
    }
    // Sort in ascending order, then reverse the whole list, because screens show it from its end. So types with the same `unlockOrder`
    // appear in the order of the building's list.
    std::stable_sort(ids.begin(), ids.end(), [&](const auto& a, const auto& b) { return kinds[a].unlockOrder < kinds[b].unlockOrder; });
    std::reverse(ids.begin(), ids.end());
    return ids;
}

// Numbers of soldiers, wounded and traps

int ArmyController::getTotalArmy() const {
    // Soldiers at home plus those on the march; those in training or in hospital are not included.
    return sum(data()->armyList, [](const ArmyInfo& kind) { return plus(kind.free, kind.march); });
}

int ArmyController::getTotalFree() const {
    return sum(data()->armyList, [](const ArmyInfo& kind) { return kind.free; });
}

int ArmyController::getTotalFreeByType(int arm) const {
    return sum(data()->armyList, [arm](const ArmyInfo& kind) { return kind.free && kind.getArm() == arm ? kind.free : 0; });
}

// Adds units in training and the wounded that are in treatment or chosen for it. The wounded
// counted in `dead` are left out.
int ArmyController::getTotalLiveArmy() const {
    const int trained = sum(data()->armyList, [](const ArmyInfo& kind) { return kind.train; });
    return plus(plus(getTotalArmy(), trained),
                sum(data()->treatList, [](const TreatInfo& wounded) { return plus(wounded.heal, wounded.toHeal); }));
}

int ArmyController::getTotalTreat() const {
    return sum(data()->treatList, [](const TreatInfo& wounded) { return wounded.heal; });
}

// `dead` holds the wounded who wait for treatment, not the fallen: `cancelTreate` moves patients
// back into it.
int ArmyController::getTotalDead() const {
    return sum(data()->treatList, [](const TreatInfo& wounded) { return wounded.dead; });
}

int ArmyController::getFortTotalCount() const {
    return sum(data()->fortList, [](const ArmyInfo& kind) { return kind.free; });
}

// Returns eight numbers: the squares for arms 2, 1, 3 and 4, then the free soldiers of the same
// arms in the same order.
std::vector<int> ArmyController::getSoldierSqerNum() const {
    constexpr int squareSize = 9000, mostSquares = 2;
    std::vector<int> squares, soldiers;
    for (int arm : {2, 1, 3, 4}) {
        soldiers.push_back(getTotalFreeByType(arm));
        // One square per started 9000, at most two: 0 and 8999 soldiers give 1, 9000 give 2, and
        // 20000 give 3, which is cut to 2.
        squares.push_back(std::min(mostSquares, soldiers.back() / squareSize + 1));
    }
    squares.insert(squares.end(), soldiers.begin(), soldiers.end());
    return squares;
}

// Capacities, costs and times. Round only once, at the end: earlier rounding could make the result one too small.

int ArmyController::getMaxNumByType(int room, bool raw) const {
    // Indexed by `room`, so the order must match the values from `Training` to `Hospital`. The
    // range check below protects the access.
    static constexpr int types[] = {FUN_BUILD_TENTS, FUN_BUILD_WALL, FUN_BUILD_HOSPITAL};
    if (room < Training || room > Hospital) return 0;
    int places = 0;
    // The thousands of a building's id are its type, so 423002 / 1000 = 423. Several buildings of
    // one type add up.
    for (const auto& [id, building] : data()->buildingList)
        if (id / 1000 == types[room]) places += building.para1;
    // Training places are returned without effects even if `raw` is false; only traps and beds go
    // through the rules.
    if (raw || room == Training) return places;
    return room == Traps ? rules::roomForTraps(places, effectValue) : rules::beds(places, effectValue);
}

int ArmyController::getTrainTime(int count, const ArmyInfo& kind, int buildingId) const {
    // Widened before multiplying: 100000 units of 30000 seconds make 3000000000, which does not
    // fit in a 32-bit int.
    const std::int64_t usual = std::int64_t{count} * kind.time;
    // Soldiers and traps read different parameters of the building, `para2` and `para3`.
    return kind.isArmy ? rules::secondsOfTraining(usual, kind.getArm(), paraOf(buildingId, &FunBuildInfo::para2), effectValue)
                       : rules::secondsOfTraps(usual, paraOf(buildingId, &FunBuildInfo::para3), effectValue);
}

// These five give the plain price without effects. The 64-bit factor comes first, so the whole
// product is calculated in 64 bits.
std::int64_t ArmyController::getTrainSilver(int count, const ArmyInfo& kind) const { return std::int64_t{count} * kind.silver; }
std::int64_t ArmyController::getTrainWood(int count, const ArmyInfo& kind) const { return std::int64_t{count} * kind.wood; }
std::int64_t ArmyController::getTrainFood(int count, const ArmyInfo& kind) const { return std::int64_t{count} * kind.food; }
std::int64_t ArmyController::getTrainIron(int count, const ArmyInfo& kind) const { return std::int64_t{count} * kind.iron; }
std::int64_t ArmyController::getTrainStone(int count, const ArmyInfo& kind) const { return std::int64_t{count} * kind.stone; }

int ArmyController::getTreatTime(int count, const TreatInfo& wounded) const {
    const ArmyInfo* kind = find(data()->armyList, wounded.armyId);
    // A wounded type without an entry in the soldier table takes no time, and `healingCost`
    // likewise makes it free.
    return kind ? rules::secondsOfHealing(std::int64_t{count} * kind->time, kind->healTime, effectValue) : 0;
}

// The pointers to members choose the resource and the percentage, so the five getters below share
// one formula. `->*` binds tighter than `*`, so the count is multiplied by the chosen cost.
int ArmyController::healingCost(int count, const TreatInfo& wounded, int ArmyInfo::*cost, int ArmyInfo::*percent) const {
    const ArmyInfo* kind = find(data()->armyList, wounded.armyId);
    return kind ? wholeNumber(static_cast<double>(rules::costOfHealing(std::int64_t{count} * kind->*cost, kind->*percent, effectValue)))
                : 0;
}

int ArmyController::getTreatWood(int count, const TreatInfo& wounded) const {
    return healingCost(count, wounded, &ArmyInfo::wood, &ArmyInfo::healRes);
}
int ArmyController::getTreatFood(int count, const TreatInfo& wounded) const {
    return healingCost(count, wounded, &ArmyInfo::food, &ArmyInfo::healRes);
}
int ArmyController::getTreatIron(int count, const TreatInfo& wounded) const {
    return healingCost(count, wounded, &ArmyInfo::iron, &ArmyInfo::healRes);
}
int ArmyController::getTreatStone(int count, const TreatInfo& wounded) const {
    return healingCost(count, wounded, &ArmyInfo::stone, &ArmyInfo::healRes);
}
// Silver has its own percentage, `healSilver`; the other resources use `healRes`.
int ArmyController::getTreatSilver(int count, const TreatInfo& wounded) const {
    return healingCost(count, wounded, &ArmyInfo::silver, &ArmyInfo::healSilver);
}

// Chooses how many wounded the stock of resources can heal and writes the choice into `toHeal`,
// which `getTotalLiveArmy` also reads. It fills the highest tiers first and returns the sum.
int ArmyController::getTreatSolidierMaxNum() {
    std::vector<TreatInfo*> waiting;
    for (auto& [id, wounded] : data()->treatList)
        if (wounded.dead > 0 && findSoldiers(id)) waiting.push_back(&wounded);
    // The last two digits of the id rank the type, so 107205 has tier 5. The stable sort keeps the
    // table's order within a tier.
    const auto tier = [](const TreatInfo* wounded) { return text::toInt(wounded->armyId) % 100; };
    std::stable_sort(waiting.begin(), waiting.end(), [&](auto* a, auto* b) { return tier(a) > tier(b); });

    const ResourceInfo& held = data()->resourceInfo;
    // These amounts are copies that the loop spends; the player's resources do not change.
    std::pair<int ArmyInfo::*, int> stocks[] = {{&ArmyInfo::food, held.amount(ResourceType::Food)},
                                                {&ArmyInfo::wood, held.amount(ResourceType::Wood)},
                                                {&ArmyInfo::iron, held.amount(ResourceType::Iron)},
                                                {&ArmyInfo::stone, held.amount(ResourceType::Stone)}};
    int total = 0;
    for (TreatInfo* wounded : waiting) {
        // The dereference relies on the test above, and on `armyId` being equal to the key of the
        // entry.
        const ArmyInfo& kind = *findSoldiers(wounded->armyId);
        // With `healRes` 50 and a discount of 20 this gives 40 percent. At a cost of 10 and a
        // stock of 2000 that pays for 2000 / 10 * 100 / 40 = 500 wounded; of 800 waiting, 500 are
        // chosen.
        const double percent = kind.healRes * (100.0 - effectValue(effects::HealingDiscount)) / 100;
        double affordable = wounded->dead;
        // Resources that cost nothing set no limit, and skipping them also avoids a division by
        // zero.
        for (const auto& [cost, stock] : stocks)
            if (kind.*cost > 0 && percent > 0) affordable = std::min(affordable, stock / (kind.*cost) * 100.0 / percent);
        wounded->toHeal = wholeNumber(affordable);
        total += wounded->toHeal;
        // Once a type cannot be healed in full, the search ends, so lower tiers do not use up what
        // remains.
        if (wounded->toHeal < wounded->dead) break;
        // Reached only if the whole group is healed, so its full cost is deducted before the next
        // tier is looked at.
        for (auto& [cost, stock] : stocks) stock -= healingCost(wounded->dead, *wounded, cost, &ArmyInfo::healRes);
    }
    return total;
}

int ArmyController::getTotalUpKeep() const {
    float upkeep = 0;
    // The raw upkeep is added up first and the rule applied once to the sum. Adding the results of
    // `getUpKeep` could differ because of rounding.
    for (const auto& [id, kind] : data()->armyList) upkeep += plus(kind.free, kind.march) * kind.upkeep;
    return rules::upkeep(upkeep, effectValue);
}

int ArmyController::getUpKeep(const ArmyInfo& kind) const { return getUpKeep(kind, plus(kind.free, kind.march)); }

int ArmyController::getUpKeep(const ArmyInfo& kind, int count) const { return rules::upkeep(count * kind.upkeep, effectValue); }

float ArmyController::getLoad(const ArmyInfo& kind, bool withGeneral, int count) const {
    // Passes `withGeneral` along with every effect that the rule asks for, so the rule itself need
    // not know about generals.
    const auto effect = [withGeneral](int id) { return CCCommonUtils::getEffectValueByNum(id, withGeneral); };
    return static_cast<float>(rules::load(static_cast<double>(count) * kind.load, effect));
}

// Updates from the server

void ArmyController::refreshArmyFreeNum(Dictionary* news) {
    if (ArmyInfo* kind = find(data()->armyList, news->stringForKey("id"))) {
        kind->free = news->intForKey("free");
        // News without `march` keeps the old number. The player's power is not adjusted here,
        // unlike in `setFreeWithPower`.
        if (news->has("march")) kind->march = news->intForKey("march");
    }
    postTroopChange();
}

void ArmyController::refreshFortFreeNum(Dictionary* news) {
    if (ArmyInfo* kind = find(data()->fortList, news->stringForKey("id"))) kind->free = news->intForKey("free");
}

void ArmyController::refreshTreatDeadNum(Dictionary* news) {
    auto& table = data()->treatList;
    const std::string id = news->stringForKey("id");
    // The first wounded of a type create its entry; later news only replaces the waiting number.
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
    // A falling number means that soldiers have recovered, and their power returns: from 100 to 40
    // at 1.5 each adds 60 * 1.5 = 90. This needs the old number, so it comes before the assignment
    // below.
    if (kind && dead < wounded->dead) data()->playerInfo.armyPower += std::floor(minus(wounded->dead, dead) * kind->power);
    wounded->dead = dead;
    wounded->heal = 0;
}

void ArmyController::resetFortPower() {
    double& power = data()->playerInfo.fortPower;
    power = 0;
    for (const auto& [id, kind] : data()->fortList) power += std::floor(kind.free * kind.power);
    // The total has just been rebuilt from finished traps, so it no longer contains early credits.
    // If the record stayed, `takeAdvanceBack` would later subtract power that is not there.
    forgetAdvances(data()->fortList);
}

void ArmyController::setFreeWithPower(ArmyInfo& kind, int free) {
    // The early credit must go before the real units are counted. Take 100 free soldiers of power
    // 2 with 50 in training: `advancePower` adds 100, then setting 150 removes that 100 and adds
    // 50 * 2 = 100, so the gain counts once.
    takeAdvanceBack(kind);
    powerOf(kind) += std::trunc(minus(free, kind.free) * kind.power);
    kind.free = free;
}

void ArmyController::postTroopChange() { postAll({"armyNumChange", "msg_troops_change"}); }

// Healing

void ArmyController::showHealedHint() {
    CCCommonUtils::flyHint("hospital_icon.png", lang(texts::troopsHaveRecovered), lang(texts::readyToFight));
}

// A time of 0 means that healing is over: patients become free soldiers and bring their power. Any
// other value is only stored.
void ArmyController::setTreatEndTime(int time) {
    if (time == 0) {
        // Asked before the loop, which sets the numbers behind this total to 0.
        if (getTotalTreat() > 0) showHealedHint();
        for (auto& [id, wounded] : data()->treatList) {
            ArmyInfo* kind = findSoldiers(id);
            if (kind && wounded.heal > 0) setFreeWithPower(*kind, plus(kind->free, wounded.heal));
            // Cleared even if the soldier type is unknown, so a second call cannot deliver the
            // same patients again.
            wounded.heal = 0;
        }
        postTroopChange();
        post("go.to.healthing");
    }
    treatFinishTime = time;
}

void ArmyController::cancelTreate() {
    treatFinishTime = 0;
    // `std::exchange` returns the patients and sets `heal` to 0 in one step, so nobody is counted
    // on both sides. Free soldiers and power stay as they are.
    for (auto& [id, wounded] : data()->treatList) wounded.dead = plus(wounded.dead, std::exchange(wounded.heal, 0));
}

// The end of a job

void ArmyController::startFinishForce(const std::string& id, const std::string& queueUuid, int buildingId) {
    // The timer is cleared without waiting for the answer. `afterCollecting` is the part that
    // repairs queue and power on failure.
    if (ArmyInfo* kind = find(data()->armyList, id)) kind->finishTime = 0;
    request::collectSoldiers(buildingId, buildingId / 1000, text::toInt(id), text::toInt(queueUuid), afterCollecting(id, queueUuid));
}

void ArmyController::startFinishFort(const std::string& id, const std::string& queueUuid) {
    if (ArmyInfo* kind = find(data()->fortList, id)) kind->finishTime = 0;
    request::collectTraps(text::toInt(id), text::toInt(queueUuid), afterCollecting(id, queueUuid));
}

void ArmyController::startFinishHospital(const std::string& queueUuid) {
    request::Troops troops;
    // Only types with patients are sent. Their `heal` numbers are kept here, for a later update or
    // cancellation to clear.
    for (const auto& [id, wounded] : data()->treatList)
        if (wounded.heal > 0) troops.emplace_back(text::toInt(id), wounded.heal);
    request::collectHealed(troops, askForStateIfRefused(queueUuid));
    treatFinishTime = 0;
}

// Credits the units in training before the server confirms them, and records the amount under the
// type's id. Several credits for one type add up in the record.
void ArmyController::advancePower(const ArmyInfo& kind) {
    const double power = std::trunc(kind.train * kind.power);
    m_advancedPower[kind.armyId] += power;
    powerOf(kind) += power;
}

void ArmyController::forgetAdvances(const std::map<std::string, ArmyInfo>& kinds) {
    for (const auto& [id, kind] : kinds) m_advancedPower.erase(id);
}

void ArmyController::takeAdvanceBack(const ArmyInfo& kind) {
    // `extract` removes the record as it reads it, so a second call finds nothing and cannot
    // subtract twice.
    const auto advance = m_advancedPower.extract(kind.armyId);
    if (advance) powerOf(kind) -= advance.mapped();
}

/// Returns the outcome for the request that collects finished units. The client has already updated the queue and the power; if the request
/// fails, the outcome restores both.
Outcome ArmyController::afterCollecting(const std::string& id, const std::string& queueUuid) {
    const QueueInfo* queue = QueueController::find(queues()->getQueueQidByUuid(queueUuid));
    // The queue entry is copied while the request is being built, because the entry itself may
    // change before the answer arrives. Without a queue an empty entry is kept instead.
    return Outcome().failed([id, job = queue ? *queue : QueueInfo()] {
        // The player may have logged out in the meantime, and then there is nothing left to
        // restore.
        if (!s_instance) return;
        if (const ArmyInfo* kind = findSoldiers(id) ? findSoldiers(id) : findTraps(id)) s_instance->takeAdvanceBack(*kind);
        // The old job is put back only into a queue that is free now and was busy then, so a job
        // started in the meantime is not overwritten.
        if (QueueInfo* freed = QueueController::find(job.qid); freed && freed->isFree() && !job.isFree()) *freed = job;
        postAll({"msg_queue_add", "msg_collect_soldier_add_power", "msg_quick_troops_harvest"});
    });
}

// Returns 1 if a request to speed up was sent, otherwise 0. An empty `itemId` means speeding up
// without an item, so no stock is checked or used.
int ArmyController::costCD(int queueKey, const std::string& itemId) {
    ToolInfo* item = itemId.empty() ? nullptr : &items()->getToolInfoById(text::toInt(itemId));
    if (item && item->getCNT() < 1) {
        CCCommonUtils::flyText(lang(texts::notEnoughItems));
        return 0;
    }
    const int qid = queues()->getQueueQidByKey(std::to_string(queueKey));
    // Checked before the item is taken, so a missing queue does not cost one.
    if (qid <= 0) return 0;
    if (item) item->setCNT(item->getCNT() - 1);
    // Captures the id and looks the item up again when the failure arrives, rather than holding a
    // pointer across the wait. This undoes the deduction above.
    const auto returnItem = [itemId] {
        if (itemId.empty() || !s_instance) return;
        ToolInfo& spent = items()->getToolInfoById(text::toInt(itemId));
        spent.setCNT(spent.getCNT() + 1);
    };
    queues()->speedUpWithItem(qid, itemId, Outcome().failed(returnItem));
    return 1;
}

}
