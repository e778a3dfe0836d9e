#pragma once

namespace game {

/// The player's salary as a moderator, and the server selected in the list of moderators.
class ModController {
public:
    static ModController* getInstance() {
        static ModController s_instance;
        return &s_instance;
    }
    static void purgeData() { *getInstance() = {}; }

    /// Time of the next salary, as the server sends it; 0 if none is planned.
    double nextSalaryTime = 0;
    int salary = 0;
    int selectedServer = -1;
};

}
