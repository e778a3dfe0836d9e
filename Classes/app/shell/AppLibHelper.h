#pragma once

#include <string>

namespace game {

/// Reports milestones of the player to the shell's trackers.
class AppLibHelper {
public:
    /// Reports each level of the main building once.
    static void fbEventMainBuildingLevel(int level);
    static void sendPayLog(const std::string& amount, const std::string& itemId);
};

}
