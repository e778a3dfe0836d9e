#pragma once

namespace game {

/// A moderator's salary, and the kingdom whose moderators a manager looks at.
class ModController {
public:
    static ModController* getInstance() {
        static ModController s_instance;
        return &s_instance;
    }
    static void purgeData() { *getInstance() = {}; }

    /// 0 while there is none.
    double nextSalaryTime = 0;
    int salary = 0;
    int selectedServer = -1;
};

}
