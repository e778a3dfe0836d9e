/*
 * Turns the data of a march into the texts and numbers of a warning. A text is chosen in two
 * steps: the type of the march selects three text ids, and the type of its target selects one of
 * them. If no id fits, the countdown is reduced to the bare time, and the vague text to a general
 * one. Countdown and progress both start from `secondsLeft`, so they agree with each other.
 */
#include "Classes/view/popup/world/watchtower/warnings.h"

#include <algorithm>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"

namespace game {

namespace warnings {

namespace {
/// Three text ids: one for marches to a city, one for marches to a camp, and one for marches to a resource field.
using ByTarget = std::array<const char*, 3>;

// The subtraction needs the tile types for city, camp and resource field to be consecutive and in
// the order of `ByTarget`. A `defType` of `CityTile + 1` selects `ids[1]`, the text for camps.
// Other targets give null, which callers must handle.
const char* pick(const EnemyInfo& enemy, const ByTarget& ids) {
    return enemy.defType >= CityTile && enemy.defType <= ResourceFieldTile ? ids[enemy.defType - CityTile] : nullptr;
}
}

bool reveals(int buildingId, Item item) { return NewEnemyInfoMoreView::isContains(CC_ITOA(static_cast<int>(item)), buildingId); }

bool isAttack(int type) { return type == MethodBattle || type == MethodRally || type == MethodGather || type == MethodOccupy; }

// Stays at 0 once the arrival time has passed.
int secondsLeft(const EnemyInfo& enemy) { return std::max(0, static_cast<int>(enemy.arrivalTime - now())); }

float progress(const EnemyInfo& enemy) {
    // With a `marchTime` of 200 and 50 seconds left, the result is 1 - 50 / 200 = 0.75. With 250
    // seconds left it would be -0.25, which is raised to 0. The first check prevents a division by
    // zero.
    return enemy.marchTime > 0 ? std::max(0.0f, 1 - static_cast<float>(secondsLeft(enemy)) / enemy.marchTime) : 0;
}

std::string countdownText(const EnemyInfo& enemy) {
    const char* id = nullptr;
    if (isAttack(enemy.type)) id = pick(enemy, {texts::enemyReachesCityIn, texts::enemyReachesCampIn, texts::enemyReachesFieldIn});
    if (enemy.type == MethodJoinRally || enemy.type == MethodReinforce)
        id = pick(enemy, {texts::helpReachesCityIn, texts::helpReachesCampIn, texts::helpReachesFieldIn});
    if (enemy.type == MethodScout) id = pick(enemy, {texts::scoutsReachCityIn, texts::scoutsReachCampIn, texts::scoutsReachFieldIn});
    const std::string time = CC_SECTOA(secondsLeft(enemy));
    return id ? lang(id, time) : time;
}

std::string vagueText(const EnemyInfo& enemy) {
    const char* id = nullptr;
    if (isAttack(enemy.type)) id = pick(enemy, {texts::enemyMarchesOnCity, texts::enemyMarchesOnCamp, texts::enemyMarchesOnField});
    if (enemy.type == MethodReinforce) id = pick(enemy, {texts::helpComesToCity, texts::helpComesToCamp, texts::helpComesToField});
    if (enemy.type == MethodScout) id = pick(enemy, {texts::scoutsComeToCity, texts::scoutsComeToCamp, texts::scoutsComeToField});
    return lang(id ? id : texts::arrivalUnknown);
}

}

}
