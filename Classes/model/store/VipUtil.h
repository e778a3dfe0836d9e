#pragma once

#include <string>

namespace game {

/// From VIP points to the level and to what it brings. The level stays when the VIP time ends; what it brings does not.
class VipUtil {
public:
    /// 0 when the points reach no level.
    static int getVipLevel(long points);
    /// Of the row with this id; 0 when it or the value is missing.
    static int getVipItemValueByKey(const std::string& id, const std::string& key);
    /// Of the player's level while the VIP time runs, else 0.
    static int getCurVipValueByKey(const std::string& key);
};

namespace VipConstants {
/// The row of level 1.
constexpr int VIP_DATA_ID_OFFSET = 7001;
}

}
