#pragma once

#include <string>
#include <vector>

namespace server {

/// A set of constants of the game's rules. Clients receive them at log-in, and the server calculates with them, too.
struct ConstantSet {
    std::string name;
    /// The values, which comments and clients call k1, k2 and so on.
    std::vector<std::string> values;
};

/// Static object that sets constants of a feature, in the feature's own file. These replace the values that Constants.cpp gives to the same
/// constants.
struct Constants {
    /// Sets the first values of the set, beginning with k1.
    Constants(const std::string& set, const std::vector<std::string>& values);
    /// Sets only the value with this number, counted from 1.
    Constants(const std::string& set, int number, const std::string& value);
};

// Numbers of the values in the sets "building_base", "monster" and "player_max", which several features read.
enum BuildingBase { FreeTime = 2, IronLevel, MarchSoldiers = 5, BoostPercent = 7, RentSeconds, RentGold };
enum Monster { MostStamina = 1, StaminaForHunt = 4 };
enum PlayerMax { HighestBuildingLevel = 2, OfferedFlags };

const std::vector<ConstantSet>& constantSets();
/// Returns the value with this number, counted from 1; 0 if there is none.
double constant(const std::string& set, int number);
std::string constantText(const std::string& set, int number);

}
