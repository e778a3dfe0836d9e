#pragma once

namespace game {

/// Reports milestones of the player to the shell's trackers.
class AppLibHelper {
public:
    /// Reports each level of the main building once.
    static void fbEventMainBuildingLevel(int level);
};

}
