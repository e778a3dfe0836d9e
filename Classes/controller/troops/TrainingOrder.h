#pragma once

#include "Classes/model/ResourceType.h"
#include "Classes/model/rules/prices.h"

namespace game {

class ArmyInfo;

/// Calculates an order for one type of soldier or trap in a building: the possible count, the costs, the time and the price in gold.
class TrainingOrder {
public:
    /// Rules of the page on which the player orders. The wall's page has different discounts and prices than the barracks' page, and a
    /// maximum for a batch of traps.
    enum class Rules { Barracks, Wall };
    static constexpr ResourceType resources[] = {ResourceType::Wood, ResourceType::Food, ResourceType::Iron, ResourceType::Stone};

    TrainingOrder(const ArmyInfo& kind, int buildingId, Rules rules) : m_kind(kind), m_buildingId(buildingId), m_rules(rules) {}

    /// Returns the kind of waiting time that CCCommonUtils::getGoldByTime needs to calculate the price of a job.
    static int priceKind(Rules rules) { return rules == Rules::Wall ? rules::Waiting::Traps : rules::Waiting::Training; }
    /// Returns how many more traps fit on the wall; negative if there are too many.
    static int roomForTraps();
    /// Returns the maximum number of soldiers that the castle allows, including those on marches.
    static int roomForSoldiers();
    static bool isUnlocked(const ArmyInfo& kind);

    /// Returns the maximum count of an order; for traps at least 1, even if the wall is full.
    int maximum() const;
    /// Returns the count that the player's resources can pay for.
    int affordable() const;
    bool canBeGiven() const;
    /// Returns the count to suggest for a new order.
    int suggested() const;
    /// Saves the count, which `suggested` returns for the next order of this trap type. Does nothing for soldiers.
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
