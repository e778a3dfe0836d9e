#pragma once

// Prices in gold of waiting times and of missing supplies. The game calculates them for display, the local server to charge them.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

#include "Classes/Ext/numbers.h"
#include "Classes/model/city/cityTypes.h"
#include "engine/base/Values.h"

namespace rules {

/// Kinds of waiting. The gold for skipping the same time depends on the kind. The numbers are those of `CCCommonUtils::getGoldByTime`.
enum Waiting { OtherWaiting = -1, Building = 1, Training = 2, Research = 3, Healing = 4, Traps = 5 };

/// Returns what a player waits for while a queue of this `QueueType` works.
inline Waiting waitingIn(int queueType) {
    switch (queueType) {
        case game::QUEUE_BUILDING: return Building;
        case game::QUEUE_INFANTRY:
        case game::QUEUE_CAVALRY:
        case game::QUEUE_ARCHERS:
        case game::QUEUE_SIEGE_ENGINES: return Training;
        case game::QUEUE_TRAPS: return Traps;
        case game::QUEUE_HEALING: return Healing;
        case game::QUEUE_RESEARCH: return Research;
        default: return OtherWaiting;
    }
}

/// Returns the price in gold of skipping a waiting time. `constant(n)` returns the entry with the key "k" + n from the server's set
/// "cd_gold".
template <class Constants>
int goldForTime(std::int64_t seconds, int waiting, const Constants& constant) {
    if (seconds <= 0) return 0;
    /// For each kind of waiting, the number in the key of its price factor: 4 stands for "k4".
    constexpr int factorOf[] = {0, 4, 3, 5, 7, 6};
    const double factor = waiting >= Building && waiting <= Traps ? constant(factorOf[waiting]) : 1;
    const double secondsForOneGold = constant(1) * std::pow(static_cast<double>(seconds) / 3600, constant(2) / 100);
    // Without the server's constants, the price is unknown. One gold per second is so expensive that no player pays it by mistake.
    if (!(secondsForOneGold > 0)) return game::wholeNumber(static_cast<double>(seconds));
    return std::max(1, game::wholeNumber(factor * (static_cast<double>(seconds) / secondsForOneGold)));
}

/// Returns `gold` plus the price of an amount, at least 1. `costs` has the price of each of the `steps`, which are in ascending order. The
/// amount is divided into whole steps, the largest first, because larger steps are cheaper per unit. The rest costs a part of the smallest
/// step's price.
inline int goldBySteps(std::int64_t amount, const std::vector<std::string>& steps, const std::vector<std::string>& costs, double gold = 0) {
    using engine::text::toInt;
    const std::size_t count = std::min(steps.size(), costs.size());
    for (std::size_t i = count; i-- > 0;) {
        const int step = toInt(steps[i]);
        if (step <= 0) continue;
        gold += static_cast<double>(amount / step) * toInt(costs[i]);
        amount %= step;
    }
    if (count && toInt(steps[0]) > 0) gold += std::ceil(static_cast<double>(amount) * toInt(costs[0]) / toInt(steps[0]));
    return std::max(1, game::wholeNumber(gold));
}

/// Returns the price in gold of a missing amount of a resource. Resources differ in value, so the amount is multiplied by `weight`
/// thousandths and then priced by `goldBySteps`.
inline int goldForResource(std::int64_t missing, double weight, const std::vector<std::string>& steps,
                           const std::vector<std::string>& costs) {
    // Round the weight to three decimals. The game stores it as an inexact `float`, but must show the price that the server charges.
    constexpr double decimals = 1000;
    return goldBySteps(game::wholeNumber(static_cast<double>(missing) * std::round(weight * decimals) / (1000 * decimals)), steps, costs);
}

}
