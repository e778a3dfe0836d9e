#pragma once

namespace game {

/// The player's salary as a moderator, and the server selected in the list of moderators. Unused in the game.
class ModController {
public:
    static ModController* getInstance() {
        static ModController s_instance;
        return &s_instance;
    }
    static void purgeData() { *getInstance() = {}; }

    /// The time from which the player can collect the next salary; 0 if there is none.
    double nextSalaryTime = 0;
    int salary = 0;
    int selectedServer = -1;
};

}
