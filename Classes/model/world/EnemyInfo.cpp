/*
 * Turns a watchtower row into a march heading for the player. The constructor reads the ids and
 * the arrival time, and stops there if the row is short. A full row then passes through readPlaces
 * and readForces, and is itself kept at the end for values without a field.
 */
#include "Classes/model/world/EnemyInfo.h"

#include "Classes/controller/world/WorldController.h"

namespace game {

namespace {
std::string coordinatesOf(int index) {
    const Point point = WorldController::getPointByIndex(static_cast<unsigned>(index));
    return " x:" + std::to_string(static_cast<int>(point.x)) + ", y:" + std::to_string(static_cast<int>(point.y));
}

// Calls `read` for each dictionary in the list under `key`. A missing list leads to no calls, and
// entries without a dictionary are skipped.
template <class Reader>
void forEachRow(const Dictionary* parent, const char* key, Reader read) {
    const Array* rows = parent->arrayForKey(key);
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (const Dictionary* row = rows->dictAt(i)) read(*row);
}
}

EnemyInfo::EnemyInfo(Dictionary* row) : uuid(row->stringForKey("uuid")), uid(row->stringForKey("uid")) {
    setArrival(row->intForKey("arrivalTime"));
    if (!row->has("name")) return;
    name = row->stringForKey("name");
    abbr = row->stringForKey("abbr");
    pic = row->stringForKey("pic");
    allianceId = row->stringForKey("allianceId");
    teamId = row->stringForKey("teamId");
    picVer = row->intForKey("picVer");
    type = row->intForKey("type");
    // The test is for the key, so a "monsterLevel" of 0 still wins over "level".
    level = row->intForKey(row->has("monsterLevel") ? "monsterLevel" : "level");
    createTime = row->intForKey("createTime");
    marchTime = row->intForKey("marchTime");
    hasIgnoredEnemy = row->intForKey("hasIgnoredEnemy") > 0;
    readPlaces(row);
    readForces(row);
    source = row;
}

// The two sides' tiles fall back to "xy" where their own value is 0: xy 5000, attXy 0 and defXy
// 4800 give attPoint 5000 and defPoint 4800.
void EnemyInfo::readPlaces(const Dictionary* row) {
    point = row->intForKey("xy");
    attPoint = row->intForKey("attXy") ? row->intForKey("attXy") : point;
    defPoint = row->intForKey("defXy") ? row->intForKey("defXy") : point;
    pointText = coordinatesOf(point);
    attPointText = coordinatesOf(attPoint);
    defPointText = coordinatesOf(defPoint);
    defType = row->intForKey("defType");
}

void EnemyInfo::readForces(const Dictionary* row) {
    totalTroops = row->intForKey("totalTroops");
    power = row->intForKey("power");
    monsterCount = row->intForKey("monsterCount");
    monsterArmyInfo = row->stringForKey("monsterArmyInfo");
    // If an id occurs twice, the maps keep its last value, while `abilities` keeps both entries.
    forEachRow(row, "soldiers", [&](const Dictionary& kind) { soldiers[kind.intForKey("armyId")] = kind.intForKey("count"); });
    forEachRow(row, "generals", [&](const Dictionary& general) { generals[general.stringForKey("genId")] = general.intForKey("level"); });
    forEachRow(row, "science", [&](const Dictionary& science) { sciences[science.intForKey("id")] = science.intForKey("level"); });
    forEachRow(row, "talent", [&](const Dictionary& talent) { talents[talent.intForKey("id")] = talent.intForKey("level"); });
    forEachRow(row, "ability", [&](const Dictionary& ability) { abilities.push_back(ability.intForKey("id")); });
}

}
