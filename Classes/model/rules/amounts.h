#pragma once

// Rules for a city's output, stocks and upkeep, and for the load of soldiers. The game uses them for display, the local server to apply
// them. For `effect` see jobs.h.

#include <cmath>
#include <cstdint>

#include "Classes/Ext/numbers.h"
#include "Classes/model/effects.h"
#include "Classes/model/rules/jobs.h"

namespace rules {

/// Returns an amount raised by a bonus, not rounded. The bonus is in hundredths of a per cent.
inline double raised(double amount, std::int64_t bonus) { return amount * static_cast<double>(whole + bonus) / static_cast<double>(whole); }

// Rules for resources. `resource` is 0 for wood, 1 for food, 2 for iron, 3 for stone

/// Returns the factor by which bonuses raise the city's output of a resource; at least 1.
template <class Effects>
double outputFactor(int resource, const Effects& effect) {
    constexpr int stone = 3, bonus[] = {effects::WoodOutput, effects::FoodOutput, effects::IronOutput, effects::StoneOutput},
                  factor[] = {effects::WoodOutputFactor, effects::FoodOutputFactor, effects::IronOutputFactor, effects::StoneOutputFactor};
    if (resource < 0 || resource > stone) return 1;
    std::int64_t sum = hundredths(effect(effects::Output)) + hundredths(effect(bonus[resource]));
    if (resource != stone) sum += hundredths(effect(effects::CommonOutput));
    return std::max(1.0, raised(raised(1, sum), hundredths(effect(effects::OutputFactor)) + hundredths(effect(factor[resource]))));
}

/// Returns how much the bonuses in `outputFactor` add to an hour's output, in whole units. The result is rounded to six decimals before its
/// fraction is dropped. Otherwise, 14 % of 100 would be 13, because `double` is inexact.
template <class Effects>
int addedOutput(int usual, int resource, const Effects& effect) {
    constexpr double precision = 1e6;
    return game::wholeNumber(std::round((outputFactor(resource, effect) - 1) * usual * precision) / precision);
}

/// Returns how much a boost of `percent` adds to an hour's output, in whole units.
template <class Effects>
int boostedOutput(int usual, int resource, int percent, const Effects& effect) {
    return game::wholeNumber((usual + addedOutput(usual, resource, effect)) * percent / 100.0);
}

/// The output of a building since it was last counted. Times are in seconds.
struct Output {
    double anHour;  // with all bonuses except the boost
    double store;   // what was ready at `since`
    double since, until, boostEnd;
    double boostPercent;

    /// Returns what a field holds. Does not limit it to the field's capacity.
    double held() const {
        const double elapsed = std::max(0.0, until - since), boosted = std::trunc(std::clamp(boostEnd - since, 0.0, elapsed));
        return std::trunc(store + elapsed / 3600 * anHour) + std::trunc(anHour / 3600 * boosted * boostPercent / 100);
    }

    /// Returns what a quarry delivers. Rounds the totals since time 0, so that frequent deliveries lose no fraction.
    double delivered() const {
        const auto made = [this](double end, double perSecond) { return std::floor(end * perSecond) - std::floor(since * perSecond); };
        const double perSecond = anHour / 3600;
        return store + made(until, perSecond) + made(std::clamp(boostEnd, since, until), perSecond * boostPercent / 100);
    }
};

/// Returns the factor by which bonuses raise the speed of gathering a resource; at least 1.
template <class Effects>
double gatheringFactor(int resource, const Effects& effect) {
    constexpr int stone = 3, bonus[] = {effects::WoodGathering, effects::FoodGathering, effects::IronGathering, effects::StoneGathering};
    if (resource < 0 || resource > stone) return 1;
    std::int64_t sum = hundredths(effect(effects::Gathering)) + hundredths(effect(bonus[resource]));
    if (resource != stone) sum += hundredths(effect(effects::CommonGathering));
    return std::max(1.0, raised(raised(1, sum), hundredths(effect(effects::GatheringFactor))));
}

/// Returns the amount of a resource that is safe in the warehouse; `room` is the warehouse's capacity for it.
template <class Effects>
int safeAmount(double room, const Effects& effect) {
    return game::wholeNumber(effect(effects::SafeAmount) + raised(room, hundredths(effect(effects::SafePercent))));
}

// Rules for soldiers

/// Returns the food that soldiers eat in a day. `usual` is the sum of their upkeep without bonuses.
template <class Effects>
int upkeep(double usual, const Effects& effect) {
    // The table has tenths, which the game adds up as `float`: without the rounding, 320.00001 would become 321.
    constexpr double thousandths = 1000;
    const std::int64_t part = std::max<std::int64_t>(0, whole - hundredths(effect(effects::UpkeepDiscount)));
    return game::wholeNumber(std::ceil(std::round(usual * thousandths) * static_cast<double>(part) / (thousandths * whole)));
}

/// Returns how many soldiers fit into one march. `usual` is the number without bonuses.
template <class Effects>
int marchSize(int usual, const Effects& effect) {
    const double size = std::floor(raised(usual, hundredths(effect(effects::MarchSizePercent))));
    return game::wholeNumber(size + effect(effects::MarchSize));
}

/// Returns the load of soldiers of one kind. `usual` is the load without bonuses. The result can have a fraction. For the load of a whole
/// march, drop the fraction of each kind before you add up the loads.
template <class Effects>
double load(double usual, const Effects& effect) {
    return raised(usual, hundredths(effect(effects::Load)));
}

/// Returns how many wounded soldiers the hospitals can hold. `usual` is the sum over all hospitals.
template <class Effects>
int beds(int usual, const Effects& effect) {
    return game::wholeNumber(std::ceil(raised(usual + effect(effects::Beds), hundredths(effect(effects::BedsPercent)))));
}

// Rules for the wall

/// Returns how many traps the wall holds. `usual` is the number without bonuses.
template <class Effects>
int roomForTraps(int usual, const Effects& effect) {
    return game::wholeNumber(raised(usual + effect(effects::TrapRoom), hundredths(effect(effects::TrapRoomPercent))));
}

/// Returns the defence of an undamaged wall. `usual` is the defence without bonuses.
template <class Effects>
int wallDefence(int usual, const Effects& effect) {
    return game::wholeNumber(raised(usual + effect(effects::WallDefence), hundredths(effect(effects::WallDefencePercent))));
}

/// Returns the defence that a burning city has lost after `seconds`.
inline int burnedDefence(double seconds, double perHour) { return game::wholeNumber(seconds * perHour / 3600); }

// Rules for the lord and the allies

/// Returns the seconds until the lord recovers a point of stamina. `usual` is the time without bonuses.
template <class Effects>
int secondsForStamina(int usual, const Effects& effect) {
    return faster(usual, hundredths(effect(effects::StaminaRecovery)));
}

/// Returns the seconds by which the help of one ally shortens a job. `ofEmbassy` is the number without bonuses; it depends on the embassy's
/// level.
template <class Effects>
int secondsOfHelp(int ofEmbassy, const Effects& effect) {
    return game::wholeNumber(ofEmbassy + effect(effects::SavedPerHelp));
}

/// Returns how many allied soldiers the city can hold. `ofEmbassy` is the number without bonuses; it depends on the embassy's level.
template <class Effects>
int roomForAllies(int ofEmbassy, const Effects& effect) {
    return game::wholeNumber(ofEmbassy + effect(effects::AlliedTroops));
}

/// `tradeLoad` returns the load that carts can bring to an ally, `tradeTax` the tax on it in per cent. `ofEmbassy` is the value without
/// bonuses; it depends on the embassy's level.
template <class Effects>
int tradeLoad(int ofEmbassy, const Effects& effect) {
    return game::wholeNumber(ofEmbassy + effect(effects::TradeLoad));
}
template <class Effects>
int tradeTax(int ofEmbassy, const Effects& effect) {
    return game::wholeNumber(ofEmbassy - effect(effects::TradeTax));
}

}
