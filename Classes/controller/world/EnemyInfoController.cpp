#include "Classes/controller/world/EnemyInfoController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/InitSteps.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
Ref<EnemyInfoController> s_instance;
const PurgeAtLogOut s_purge(&EnemyInfoController::purgeData);

const InitStepEntry s_state(18, [](Dictionary* state) {
    EnemyInfoController* controller = watchtower();
    controller->enemies.clear();
    const Dictionary* world = state->dictForKey("world");
    const Array* seen = world ? world->arrayForKey("enemy") : nullptr;
    for (unsigned i = 0; seen && i < seen->count(); ++i)
        if (Dictionary* enemy = seen->dictAt(i)) controller->pushEnemyData(enemy);
});

constexpr int monsterSiege = 800;
}

EnemyInfoController* EnemyInfoController::getInstance() {
    if (!s_instance) s_instance = adopt(new EnemyInfoController);
    return s_instance;
}

void EnemyInfoController::purgeData() { s_instance = nullptr; }

EnemyInfoController::EnemyInfoController() { scheduler()->schedule(this, &EnemyInfoController::onEnterFrame, 1); }

void EnemyInfoController::pushEnemyData(Dictionary* data) {
    const EnemyInfo enemy(data);
    const auto known = std::find_if(enemies.begin(), enemies.end(), [&](const EnemyInfo& old) {
        return old.uid == enemy.uid && (enemy.arrivalTime == 0 || (old.uuid == enemy.uuid && old.type == enemy.type));
    });
    // A push with an end time reports that the march is no longer a threat. The time is in the past, so the next update removes the march.
    if (data->has("et")) {
        if (known != enemies.end()) known->setArrival(data->intForKey("et"));
    } else {
        if (known != enemies.end()) enemies.erase(known);
        enemies.push_back(enemy);
    }
    tellOfList();
}

void EnemyInfoController::tellOfList() {
    m_toldCount = enemies.size();
    post("enemy_info_list_change");
}

void EnemyInfoController::checkEnemyData() {
    const auto arrived = std::find_if(enemies.begin(), enemies.end(), [](const EnemyInfo& enemy) { return enemy.arrivalTime <= now(); });
    if (arrived != enemies.end()) enemies.erase(arrived);
}

bool EnemyInfoController::ifBeingAttack() const {
    return std::any_of(enemies.begin(), enemies.end(), [](const EnemyInfo& enemy) {
        return enemy.type == MethodBattle || enemy.type == MethodRally || enemy.type == MethodGather || enemy.type == MethodOccupy;
    });
}

EnemyInfo* EnemyInfoController::find(const std::string& marchId) {
    const auto found = std::find_if(enemies.begin(), enemies.end(), [&](const EnemyInfo& enemy) { return enemy.uid == marchId; });
    return found == enemies.end() ? nullptr : &*found;
}

void EnemyInfoController::removeHeadingFor(int tile, bool onlyAttacks) {
    const auto headsThere = [=](const EnemyInfo& enemy) {
        return enemy.defPoint == tile && (!onlyAttacks || enemy.type == MethodBattle || enemy.type == MethodRally);
    };
    enemies.erase(std::remove_if(enemies.begin(), enemies.end(), headsThere), enemies.end());
}

void EnemyInfoController::onEnterFrame(float) {
    checkEnemyData();
    // Compare the length of the list, because other code removes marches from it without posting the change.
    if (enemies.size() != m_toldCount) return tellOfList();
    const int worst = worstType();
    if (worst == severity) return;
    severity = worst;
    post("enemy_info_change");
}

/// Returns the type of the first attack, rally or siege in the list. If there is none, returns the type of the last other march; −1 for an
/// empty list. Skips marches that the player ignores.
int EnemyInfoController::worstType() const {
    int type = -1;
    for (const EnemyInfo& enemy : enemies) {
        if (enemy.hasIgnoredEnemy) continue;
        type = enemy.type;
        if (type == MethodBattle || type == MethodRally || type == monsterSiege) break;
    }
    return type;
}

}
