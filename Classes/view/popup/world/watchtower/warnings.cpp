#include "Classes/view/popup/world/watchtower/warnings.h"

#include <algorithm>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"

namespace game {

namespace warnings {

namespace {
/// Three text ids: one for marches to a city, one for marches to a camp, and one for marches to a resource field.
using ByTarget = std::array<const char*, 3>;

const char* pick(const EnemyInfo& enemy, const ByTarget& ids) {
    return enemy.defType >= CityTile && enemy.defType <= ResourceFieldTile ? ids[enemy.defType - CityTile] : nullptr;
}
}

bool reveals(int buildingId, Item item) { return NewEnemyInfoMoreView::isContains(CC_ITOA(static_cast<int>(item)), buildingId); }

bool isAttack(int type) { return type == MethodBattle || type == MethodRally || type == MethodGather || type == MethodOccupy; }

int secondsLeft(const EnemyInfo& enemy) { return std::max(0, static_cast<int>(enemy.arrivalTime - now())); }

float progress(const EnemyInfo& enemy) {
    return enemy.marchTime > 0 ? std::max(0.0f, 1 - static_cast<float>(secondsLeft(enemy)) / enemy.marchTime) : 0;
}

std::string countdownText(const EnemyInfo& enemy) {
    const char* id = nullptr;
    if (isAttack(enemy.type)) id = pick(enemy, {"220339", "220341", "220340"});
    if (enemy.type == MethodJoinRally || enemy.type == MethodReinforce) id = pick(enemy, {"220342", "137416", "137415"});
    if (enemy.type == MethodScout) id = pick(enemy, {"220348", "220350", "220349"});
    const std::string time = CC_SECTOA(secondsLeft(enemy));
    return id ? lang(id, time) : time;
}

std::string vagueText(const EnemyInfo& enemy) {
    const char* id = nullptr;
    if (isAttack(enemy.type)) id = pick(enemy, {"220343", "220345", "220344"});
    if (enemy.type == MethodReinforce) id = pick(enemy, {"220346", "137422", "137421"});
    if (enemy.type == MethodScout) id = pick(enemy, {"220358", "220388", "220389"});
    return lang(id ? id : "200084");
}

}

}
