#include "Classes/controller/world/EnemyInfoController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/net/PushBase.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
Ref<EnemyInfoController> s_instance;
const PurgeAtLogOut s_purge(&EnemyInfoController::purgeData);
const EnterPush s_report("push.enemy.report", [](Dictionary* enemy) { EnemyInfoController::getInstance()->pushEnemyData(enemy); });

const EnterInitStep s_state(18, [](Dictionary* state) {
    EnemyInfoController* controller = EnemyInfoController::getInstance();
    controller->enemies.clear();
    const Dictionary* world = state->dictForKey("world");
    const Array* seen = world ? world->arrayForKey("enemy") : nullptr;
    for (unsigned i = 0; seen && i < seen->count(); ++i)
        if (Dictionary* enemy = seen->dictAt(i)) controller->pushEnemyData(enemy);
});

constexpr int rally = 3;

}

EnemyInfo::EnemyInfo(Dictionary* data)
    : marchId(data->stringForKey("uid")),
      userId(data->stringForKey("uuid")),
      name(data->stringForKey("name")),
      type(data->intForKey("type")),
      arrival(data->doubleForKey("arrivalTime")),
      isIgnored(data->intForKey("hasIgnoredEnemy") > 0),
      source(data) {}

EnemyInfoController* EnemyInfoController::getInstance() {
    if (!s_instance) s_instance = adopt(new EnemyInfoController);
    return s_instance;
}

void EnemyInfoController::purgeData() { s_instance = nullptr; }

EnemyInfoController::EnemyInfoController() {
    Director::getInstance()->getScheduler()->schedule(this, &EnemyInfoController::onEnterFrame, 1);
}

void EnemyInfoController::pushEnemyData(Dictionary* data) {
    const EnemyInfo enemy(data);
    const auto known = std::find_if(enemies.begin(), enemies.end(), [&](const EnemyInfo& old) {
        return old.marchId == enemy.marchId && (enemy.arrival == 0 || (old.userId == enemy.userId && old.type == enemy.type));
    });
    // An end that comes with news of a known march is in the past: it no longer threatens.
    const bool isOver = known != enemies.end() && data->has("et");
    if (known != enemies.end()) enemies.erase(known);
    if (!isOver) enemies.push_back(enemy);
    post("enemy_info_list_change");
}

void EnemyInfoController::checkEnemyData() {
    const int now = GlobalData::shared()->getWorldTime();
    const auto arrived = std::find_if(enemies.begin(), enemies.end(), [now](const EnemyInfo& enemy) { return enemy.arrival <= now; });
    if (arrived != enemies.end()) enemies.erase(arrived);
}

bool EnemyInfoController::ifBeingAttack() const {
    constexpr int attack = 0, gathering = 7, camp = 8;
    return std::any_of(enemies.begin(), enemies.end(), [](const EnemyInfo& enemy) {
        return enemy.type == attack || enemy.type == rally || enemy.type == gathering || enemy.type == camp;
    });
}

void EnemyInfoController::onEnterFrame(float) {
    const std::size_t seen = enemies.size();
    checkEnemyData();
    if (enemies.size() != seen) post("enemy_info_list_change");
    const int worst = worstType();
    if (worst == severity) return;
    severity = worst;
    post("enemy_info_change");
}

/// An attack or a rally; without one, the last that the player does not ignore.
int EnemyInfoController::worstType() const {
    constexpr int attack = 0;
    int type = -1;
    for (const EnemyInfo& enemy : enemies) {
        if (enemy.isIgnored) continue;
        type = enemy.type;
        if (type == attack || type == rally) break;
    }
    return type;
}

}
