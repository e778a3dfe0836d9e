#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/world/EnemyInfo.h"

namespace game {

/// The marches to the player's tiles that the watchtower has detected.
class EnemyInfoController : public Object {
public:
    static EnemyInfoController* getInstance();
    static void purgeData();

    /// Handles a push about a march: newly detected, changed or over.
    void pushEnemyData(Dictionary* data);
    /// Removes the first march in the list that has arrived.
    void checkEnemyData();
    bool ifBeingAttack() const;
    /// Returns the march with this id; null if it is no longer in the list. Screens keep the id, because positions in the list change.
    EnemyInfo* find(const std::string& marchId);
    /// Removes the marches that are heading for this tile, or with `onlyAttacks` only the attacks and rallies among them. Called when the
    /// server has accepted the player's order to recall the soldiers from the tile.
    void removeHeadingFor(int tile, bool onlyAttacks = false);
    void onEnterFrame(float);

    std::vector<EnemyInfo> enemies;
    /// The type of the worst march that the player does not ignore; −1 without any. "enemy_info_change" is posted when it changes.
    int severity = -1;

private:
    EnemyInfoController();
    void tellOfList();
    int worstType() const;

    /// The length of `enemies` when "enemy_info_list_change" was last posted.
    std::size_t m_toldCount = 0;
};

inline EnemyInfoController* watchtower() { return EnemyInfoController::getInstance(); }

}
