#pragma once

#include "Classes/model/ResourceType.h"
#include "Classes/model/rules/prices.h"

namespace game {

class ArmyInfo;

/// What ordering one kind of soldier or trap in a building comes to: how many can be had, their costs, time and gold.
class TrainingOrder {
public:
    /// The wall's own window has other discounts and prices than that of the barracks, and a limit for each batch.
    enum class Rules { Barracks, Wall };
    static constexpr ResourceType resources[] = {ResourceType::Wood, ResourceType::Food, ResourceType::Iron, ResourceType::Stone};

    TrainingOrder(const ArmyInfo& kind, int buildingId, Rules rules) : m_kind(kind), m_buildingId(buildingId), m_rules(rules) {}

    /// The kind of waiting by which CCCommonUtils::getGoldByTime prices a job.
    static int priceKind(Rules rules) { return rules == Rules::Wall ? rules::Waiting::Traps : rules::Waiting::Training; }
    /// How many more traps the wall takes; below 0 when it holds too many.
    static int roomForTraps();
    /// How many soldiers the castle allows, those on marches included.
    static int roomForSoldiers();
    static bool isUnlocked(const ArmyInfo& kind);

    /// Of traps at least 1, also on a full wall.
    int maximum() const;
    /// As many as the player's resources pay for.
    int affordable() const;
    bool canBeGiven() const;
    /// The count that the controls begin with.
    int suggested() const;
    /// The next order of this kind of trap begins with the same count.
    void remember(int count) const;

    std::int64_t cost(ResourceType resource, int count) const;
    int missing(ResourceType resource, int count) const;
    bool isShort(int count) const;
    int seconds(int count) const;
    int goldForResources(int count) const;
    int goldAtOnce(int count) const;

private:
    int trapsInHours(int hours) const;

    const ArmyInfo& m_kind;
    int m_buildingId;
    Rules m_rules;
};

}
