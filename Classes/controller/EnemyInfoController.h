#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A hostile march on its way to the player.
struct EnemyInfo {
    std::string marchId;
    int type = 0;
    double arrival = 0;  // world time
};

/// The hostile marches that the watchtower has seen.
class EnemyInfoController : public Object {
public:
    static EnemyInfoController* getInstance();
    static void purgeData();

    /// Drops the first march that has arrived.
    void checkEnemyData();

    std::vector<EnemyInfo> enemies;
    /// The type of the most pressing march; −1 for none. "enemy_info_change" tells when it changes.
    int severity = -1;
};

}
