#pragma once

// Rules for the duration and the costs of jobs and marches. The game uses them for display, the local server to apply them.
//
// `effect(id)` returns the player's bonus in the unit that effects.h names. A rule calls it once for each bonus, because some bonuses are
// used up by the call. The rules round percentages to hundredths. Otherwise, results could differ: the game stores bonuses as
// `float`, the server as `double`.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <vector>

#include "Classes/Ext/numbers.h"
#include "Classes/model/effects.h"
#include "Classes/model/world/ways.h"

namespace rules {

/// 100 per cent. The rules calculate in hundredths of a per cent.
constexpr std::int64_t whole = 10000;

inline std::int64_t hundredths(double percent) { return game::wholeNumber(std::round(std::clamp(percent, -100.0, 1e6) * 100)); }

/// Returns the product, or the largest possible number if the product is too large.
inline std::int64_t product(std::int64_t first, std::int64_t second) {
    std::int64_t result = 0;
    return __builtin_mul_overflow(first, second, &result) ? std::numeric_limits<std::int64_t>::max() : result;
}

/// Returns the seconds of a job that takes `seconds` without the bonus. A bonus of 100 per cent halves the time.
inline int faster(std::int64_t seconds, std::int64_t bonus) {
    return game::wholeNumber(static_cast<double>(product(seconds, whole) / std::max<std::int64_t>(1, whole + bonus)));
}

/// Returns the costs after a discount. `discount` is in hundredths of a per cent.
inline std::int64_t cheaper(std::int64_t cost, std::int64_t discount) {
    return product(cost, std::max<std::int64_t>(0, whole - discount)) / whole;
}

// Buildings and research. `seconds` is the time in the table.

template <class Effects>
int secondsOfBuilding(std::int64_t seconds, const Effects& effect) {
    return faster(seconds, hundredths(effect(effects::BuildingSpeed)));
}

template <class Effects>
int secondsOfResearch(std::int64_t seconds, const Effects& effect) {
    return faster(seconds, hundredths(effect(effects::ResearchSpeed)));
}

/// Returns how many seconds before its end a building job can be finished for free. The minutes of the player's VIP level, if any, replace
/// the usual time.
inline int freeSeconds(int usualSeconds, int minutesOfVip) { return minutesOfVip > 0 ? minutesOfVip * 60 : usualSeconds; }

/// Returns whether a building job with `secondsLeft` seconds left can be finished for free.
inline bool endsForFree(std::int64_t secondsLeft, int freeSeconds) { return secondsLeft <= freeSeconds; }

// Soldiers and traps. `seconds` and `cost` are those of the whole batch in the table, `ofBuilding` is the building's own bonus in per cent.

template <class Effects>
int secondsOfTraining(std::int64_t seconds, int arm, int ofBuilding, const Effects& effect) {
    constexpr int arms = 8, typesOfArm = 2;
    std::int64_t bonus = hundredths(ofBuilding) + hundredths(effect(effects::TrainingSpeed));
    if (arm >= 1 && arm <= arms) bonus += hundredths(effect(effects::FirstArmTrainingSpeed + (arm - 1) / typesOfArm));
    return faster(seconds, bonus);
}

template <class Effects>
int secondsOfTraps(std::int64_t seconds, int ofBuilding, const Effects& effect) {
    return faster(seconds, hundredths(ofBuilding) + hundredths(effect(effects::TrapSpeed)));
}

template <class Effects>
std::int64_t costOfTraining(std::int64_t cost, const Effects& effect) {
    return cheaper(cost, hundredths(effect(effects::TrainingDiscount)));
}

template <class Effects>
std::int64_t costOfTraps(std::int64_t cost, int arm, const Effects& effect) {
    constexpr int firstArm = 101, lastArm = 103;
    std::int64_t discount = hundredths(effect(effects::TrapDiscount));
    if (arm >= firstArm && arm <= lastArm) discount += hundredths(effect(effects::FirstTrapArmDiscount + arm - firstArm));
    return cheaper(cost, discount);
}

// Wounded soldiers of one kind. `seconds` and `cost` are those of training the same number of soldiers, by the table.

/// Returns the seconds that healing takes. `thousandths` is the ratio of the healing time to the training time.
template <class Effects>
int secondsOfHealing(std::int64_t seconds, int thousandths, const Effects& effect) {
    const std::int64_t usual = product(product(seconds, thousandths), whole / 1000),
                       pace = std::max<std::int64_t>(1, whole + hundredths(effect(effects::HealingSpeed)));
    return game::wholeNumber(static_cast<double>(usual / pace + (usual % pace > 0)));
}

/// Returns the costs of healing. `percent` is their ratio to the training costs.
template <class Effects>
std::int64_t costOfHealing(std::int64_t cost, int percent, const Effects& effect) {
    return cheaper(product(cost, percent), hundredths(effect(effects::HealingDiscount))) / 100;
}

// Marches. `pace` is the time for one coordinate, in hundredths of a second.

/// Returns the reduction of a march's duration, in hundredths of a per cent.
template <class Effects>
std::int64_t savedOnMarch(bool isHunt, const Effects& effect) {
    // Without a limit, a march could take no time at all.
    constexpr std::int64_t most = whole * 9 / 10;
    const std::int64_t saved = hundredths(effect(effects::MarchSpeed));
    return std::min(most, isHunt ? std::max<std::int64_t>(0, saved + hundredths(effect(effects::HuntSpeed))) : saved);
}

/// Returns the seconds for a straight line of `tiles` coordinates. `factor` is the ratio of the time on this ground to the usual time.
inline int secondsOfLine(double tiles, double pace, std::int64_t saved, double factor) {
    return game::wholeNumber(std::ceil(tiles * pace * static_cast<double>(whole - saved) * factor / (100.0 * whole)));
}

/// Returns the seconds for the whole route between two tiles. `blackLandFactor` is the ratio of the time in the black land to the usual
/// time.
template <class Effects>
int secondsOfMarch(int from, int to, double pace, double blackLandFactor, bool isHunt, const Effects& effect) {
    const std::int64_t saved = savedOnMarch(isHunt, effect);
    double seconds = 0;
    for (const game::ways::Line& line : game::ways::linesOf(from, to))
        seconds += secondsOfLine(line.tiles, pace, saved, line.isInBlackLand ? blackLandFactor : 1);
    return game::wholeNumber(seconds);
}

}
