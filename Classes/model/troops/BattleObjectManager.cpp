/*
 * Keeps the replayed battle in one object, created at first use.
 */
#include "Classes/model/troops/BattleObjectManager.h"

namespace game {

BattleObjectManager* BattleObjectManager::shared() {
    static BattleObjectManager record;
    return &record;
}

}
