/*
 * Works out how many soldiers or traps one order may have, and what it costs in resources, time
 * and gold. The limits depend on whether the unit is a soldier or a trap, while the prices depend
 * on the rules of the order. The figures build on each other: the cost gives the missing amounts,
 * and these give the gold. They are computed anew from the player's buildings, effects and
 * resources on each call, so a result can change as soon as one of these does.
 */
#include "Classes/controller/troops/TrainingOrder.h"

#include <algorithm>
#include <limits>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "engine/device/UserDefaults.h"

namespace game {

namespace {
constexpr int longestTrapJobHours = 10, secondsPerHour = 3600;
// Stands for "no limit": it drops out of std::min as soon as a real limit is present.
constexpr int unlimited = std::numeric_limits<int>::max();

// Negative numbers become 0, so a surplus of a resource counts as nothing missing.
int limited(double number) { return std::max(0, wholeNumber(number)); }
const FunBuildInfo& building(int id) { return buildings()->getFunbuildById(id); }
std::string memoryKey(const ArmyInfo& kind) { return "trap_" + kind.armyId; }

int unitCost(const ArmyInfo& kind, ResourceType resource) {
    switch (resource) {
        case ResourceType::Wood: return kind.wood;
        case ResourceType::Food: return kind.food;
        case ResourceType::Iron: return kind.iron;
        case ResourceType::Stone: return kind.stone;
        default: return 0;
    }
}
}

// How many soldiers or traps can be ordered

int TrainingOrder::roomForTraps() { return armies()->getMaxNumByType(ArmyController::Traps) - armies()->getFortTotalCount(); }

int TrainingOrder::roomForSoldiers() { return building(FUN_BUILD_CASTLE_ID).para2; }

// Relies on `unlockOrder`, which ArmyController::getCreateSoldierIds sets. A level effect of 3
// unlocks the types with order 3 or less.
bool TrainingOrder::isUnlocked(const ArmyInfo& kind) {
    return static_cast<int>(effectValue(kind.isArmy ? effects::SoldierLevel : effects::TrapLevel)) >= kind.unlockOrder;
}

// Soldiers are limited by the building's batch and the room left: with a batch of 100, room for
// 500 and an army of 450, the result is 50. For traps the result is at least 1 even when there is
// no room, so it cannot tell whether an order is possible; canBeGiven does that.
int TrainingOrder::maximum() const {
    if (m_kind.isArmy) {
        const int room = roomForSoldiers() - armies()->getTotalArmy();
        return std::max(0, std::min(building(m_buildingId).para1, room));
    }
    const int batch = m_rules == Rules::Wall ? building(m_buildingId).para4 : unlimited;
    return std::max(1, std::min({trapsInHours(longestTrapJobHours), batch, roomForTraps()}));
}

// With 30 seconds per trap, a speed effect of 20 and one wall with a `para2` of 30, the speed is
// 150 percent, and 10 hours are enough for 36000 * 1.5 / 30 = 1800 traps. A type that takes no
// time has no limit, which also avoids a division by zero.
int TrainingOrder::trapsInHours(int hours) const {
    if (m_kind.time <= 0) return unlimited;
    double percent = 100 + effectValue(effects::TrapSpeed);
    for (const auto& [id, each] : data()->buildingList)
        if (id / 1000 == FUN_BUILD_WALL) percent += each.para2;
    return limited(hours * secondsPerHour * percent / 100 / m_kind.time);
}

// The scarcest resource decides: 100 wood at 30 each allow 3 units. Resources that cost nothing
// are skipped, and a free unit gives `unlimited`.
int TrainingOrder::affordable() const {
    std::int64_t most = unlimited;
    for (const ResourceType resource : resources)
        if (const std::int64_t ofOne = cost(resource, 1); ofOne > 0) most = std::min(most, data()->resourceInfo.amount(resource) / ofOne);
    return static_cast<int>(most);
}

bool TrainingOrder::canBeGiven() const { return isUnlocked(m_kind) && (m_kind.isArmy ? maximum() : roomForTraps()) > 0; }

// For traps, the remembered count comes first and may cost more than the player has; isShort
// tells. What the player can afford is used when no count of 1 or more is stored.
int TrainingOrder::suggested() const {
    if (m_kind.isArmy) return maximum();
    const int last = defaults()->getIntegerForKey(memoryKey(m_kind));
    return std::min(maximum(), last >= 1 ? last : affordable());
}

void TrainingOrder::remember(int count) const {
    if (m_kind.isArmy) return;
    defaults()->setIntegerForKey(memoryKey(m_kind), count);
    defaults()->flush();
}

// Costs

std::int64_t TrainingOrder::cost(ResourceType resource, int count) const {
    // Widened before the multiplication, because 100000 units at 50000 each exceed the range of
    // int.
    const std::int64_t usual = std::int64_t{count} * unitCost(m_kind, resource);
    return m_rules == Rules::Barracks ? rules::costOfTraining(usual, effectValue) : rules::costOfTraps(usual, m_kind.getArm(), effectValue);
}

int TrainingOrder::missing(ResourceType resource, int count) const {
    return limited(static_cast<double>(cost(resource, count) - data()->resourceInfo.amount(resource)));
}

bool TrainingOrder::isShort(int count) const {
    return std::any_of(std::begin(resources), std::end(resources), [&](ResourceType each) { return missing(each, count) > 0; });
}

int TrainingOrder::seconds(int count) const { return armies()->getTrainTime(count, m_kind, m_buildingId); }

int TrainingOrder::goldForResources(int count) const {
    int gold = 0;
    for (const ResourceType resource : resources)
        if (const int amount = missing(resource, count)) gold += CCCommonUtils::getResGlodByType(static_cast<int>(resource), amount);
    return gold;
}

// Adds the price of the missing resources to the price of the whole training time; resources that
// the player has are not charged in gold.
int TrainingOrder::goldAtOnce(int count) const {
    return goldForResources(count) + CCCommonUtils::getGoldByTime(seconds(count), priceKind(m_rules));
}

}
