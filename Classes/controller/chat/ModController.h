#pragma once

namespace game {

/// The player's data as a moderator. Unused in the game.
class ModController {
public:
    static ModController* getInstance() {
        static ModController s_instance;
        return &s_instance;
    }
    static void purgeData() { *getInstance() = {}; }

    double nextSalaryTime = 0;
    int salary = 0;
    int selectedServer = -1;
};

}
