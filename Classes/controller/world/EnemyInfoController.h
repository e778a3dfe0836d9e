#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/world/EnemyInfo.h"

namespace game {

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
    /// Null when that march is no longer on the list. Screens keep the id, for positions in the list change.
    EnemyInfo* find(const std::string& marchId);
    /// Forgets the marches that head for a tile which the player's soldiers leave.
    /// All of them, or only those that would have fought there.
    void removeHeadingFor(int tile, bool onlyAttacks = false);
    void onEnterFrame(float);

    /// In the order in which they were seen.
    std::vector<EnemyInfo> enemies;
    /// The type of the most pressing march; −1 for none. "enemy_info_change" tells when it changes.
    int severity = -1;

private:
    EnemyInfoController();
    void tellOfList();
    int worstType() const;

    /// The length of the list when the pages last heard of it.
    std::size_t m_toldCount = 0;
};

inline EnemyInfoController* watchtower() { return EnemyInfoController::getInstance(); }

}
