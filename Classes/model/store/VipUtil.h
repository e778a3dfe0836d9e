#pragma once

#include <string>

namespace game {

/// Converts VIP points to a VIP level, and a level to its bonuses. When the VIP time ends, the level stays, but the bonuses no longer
/// apply.
class VipUtil {
public:
    /// Returns the VIP level for this number of points; 0 if they reach no level.
    static int getVipLevel(long points);
    /// Whether more points would bring no higher VIP level.
    static bool isHighestLevel(long points);
    /// Returns a value from the row of the VIP table with this id, such as "7001" for level 1; 0 if the row or the value is missing.
    static int getVipItemValueByKey(const std::string& id, const std::string& key);
    /// Returns a value of the player's VIP level, or 0 if the VIP time has ended.
    static int getCurVipValueByKey(const std::string& key);
};

namespace VipConstants {
/// The id of the table row for VIP level 1. The rows of the higher levels have the next ids.
constexpr int VIP_DATA_ID_OFFSET = 7001;
}

}
