/*
 * Keeps the list of hostile marches in a single instance that is created on first use and dropped
 * at log-out.
 */
#include "Classes/controller/EnemyInfoController.h"

#include "Classes/controller/LogOut.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
Ref<EnemyInfoController> s_instance;
const PurgeAtLogOut s_purge(&EnemyInfoController::purgeData);
}

EnemyInfoController* EnemyInfoController::getInstance() {
    if (!s_instance) s_instance = adopt(new EnemyInfoController);
    return s_instance;
}

void EnemyInfoController::purgeData() { s_instance = nullptr; }

void EnemyInfoController::checkEnemyData() {
    const int now = GlobalData::shared()->getWorldTime();
    // Takes the first match in list order: with arrivals 50 and 40 at time 60, only the 50 goes in
    // this call.
    const auto arrived = std::find_if(enemies.begin(), enemies.end(), [now](const EnemyInfo& enemy) { return enemy.arrival <= now; });
    if (arrived != enemies.end()) enemies.erase(arrived);
}

}
