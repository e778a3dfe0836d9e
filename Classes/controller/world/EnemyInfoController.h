#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A hostile march on its way to the player.
struct EnemyInfo {
    explicit EnemyInfo(Dictionary* data);
    EnemyInfo() = default;

    std::string marchId, userId, name;
    int type = 0;
    double arrival = 0;  // world time
    bool isIgnored = false;
    /// All that the watchtower tells, for the screens that show it.
    Ref<Dictionary> source;
};

/// The hostile marches that the watchtower has seen.
class EnemyInfoController : public Object {
public:
    static EnemyInfoController* getInstance();
    static void purgeData();

    /// News of a march: it has been seen, has changed or is over.
    void pushEnemyData(Dictionary* data);
    /// Drops the first march that has arrived.
    void checkEnemyData();
    bool ifBeingAttack() const;

    std::vector<EnemyInfo> enemies;
    /// The type of the most pressing march; −1 for none. "enemy_info_change" tells when it changes.
    int severity = -1;

private:
    EnemyInfoController();
    void onEnterFrame(float);
    int worstType() const;
};

}
