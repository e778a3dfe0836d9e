/*
 * Keeps the player's choice of soldiers for the next march and of defenders for the wall, sends
 * the defenders to the server and takes in the answers. Both choices draw on one pool,
 * `freeSoldiers`, through `choose`. A march goes through `saveBattle`, then either `retSaveBattle`
 * or `takeSavedBattle` followed by `sendOut`, which updates the army records. For the wall,
 * `tmpDefenceMap` holds the choice being edited, `defenceMap` the list last received and
 * `autoDefenceMap` the automatic one. All this state lives in one object that is dropped at
 * log-out.
 */
#include "Classes/controller/troops/TroopsController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/troops/WallCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/troops/ArmyInfo.h"

namespace game {

namespace {
constexpr int automatic = 1;
enum GeneralStatus { Idle, Defending, Marching };

TroopsController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&TroopsController::purgeData);

const InitStepEntry s_marchSlots(19, [](Dictionary* state) {
    const Dictionary* march = CCCommonUtils::castDict(state->objectForKey("dataConfig"))->dictForKey("march");
    troops()->maxHeroCount = march && march->has("k1") ? march->intForKey("k1") : 1;
});

// `autoType` must be read before `initDefenceData` runs, which uses it to decide whether the
// received defenders also form the automatic list.
const InitStepEntry s_wall(21, [](Dictionary* state) {
    const Dictionary* wall = CCCommonUtils::castDict(state->objectForKey("wall"));
    take(wall, "autoType", troops()->autoType);
    if (wall->has("defense")) troops()->initDefenceData(wall->dictForKey("defense"));
});

// Returns null for an unknown id. Callers use this to pass over keys of the wall's maps and empty
// slots of `generalsToSend` that belong to no general.
GeneralInfo* findGeneral(const std::string& uuid) {
    const auto found = data()->generals.find(uuid);
    return found == data()->generals.end() ? nullptr : found->second.get();
}

std::string armOfGeneral(const std::string& uuid) {
    const GeneralInfo* general = findGeneral(uuid);
    return general ? CCCommonUtils::getPropById(general->generalId, "arms") : "";
}

int countIn(const TroopsController::Counts& counts, const std::string& id) {
    const auto found = counts.find(id);
    return found == counts.end() ? 0 : found->second;
}
}

TroopsController* TroopsController::getInstance() {
    if (!s_instance) s_instance = new TroopsController;
    return s_instance;
}

void TroopsController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

// Marches

int TroopsController::getMaxSoilder() {
    const int base =
        buildings()->getFunbuildById(buildings()->getMaxLvBuildByType(FUN_BUILD_DRILL_GROUND)).para1 + buildings()->constants.marchSoldiers;
    return rules::marchSize(base, effectValue);
}

int TroopsController::getMaxSendTime() { return buildings()->getFunbuildById(FUN_BUILD_CASTLE_ID).para2; }

// Moves soldiers between `chosen` and the pool, so their sum stays the same. With 30 chosen and 10
// free, a count of 50 gives `more` = min(20, 10) = 10, so 40 are chosen and none are free. A count
// of 5 gives `more` = −25, which returns 25 to the pool. A negative count is treated as 0.
int TroopsController::choose(int& chosen, int count, const std::string& kind) {
    const int more = std::min(std::max(0, count) - chosen, freeSoldiers[kind]);
    freeSoldiers[kind] -= more;
    return std::exchange(chosen, chosen + more);
}

void TroopsController::tellChoice(int before, int after) {
    post("msg_troops_soldier_update");
    // Only a change between none and some affects the hero count: 0 to 10 asks for one more, 10 to
    // 0 for one fewer, and 10 to 20 for nothing.
    if ((before > 0) != (after > 0)) selHero(after > 0 ? 1 : -1);
}

int TroopsController::updateTmpBattleData(const std::string& id, int count, const std::string& kind) {
    const int before = choose(battleSoldiers[id], count, kind);
    makeLoadNum(id, count, !generalsToSend.empty());
    tellChoice(before, battleSoldiers[id]);
    return battleSoldiers[id];
}

// Adds up the whole selection again on each call; the type and count passed in are not used. Each
// type's load is rounded down separately, so two types with 10.6 each give 20, not 21.
void TroopsController::makeLoadNum(const std::string&, int, bool withGenerals) {
    totalLoad = 0;
    const auto effect = [withGenerals](int id) { return CCCommonUtils::getEffectValueByNum(id, withGenerals); };
    for (const auto& [id, count] : battleSoldiers)
        if (const ArmyInfo* kind = ArmyController::findSoldiers(id))
            totalLoad += std::floor(rules::load(static_cast<double>(count) * kind->load, effect));
    post("msg_troops_battle_load");
}

void TroopsController::changeArrTime() {
    std::vector<int> speeds;
    for (const auto& [id, count] : battleSoldiers) {
        const ArmyInfo* kind = ArmyController::findSoldiers(id);
        // Deselected types stay in the map with a count of 0 and must not slow the march. A
        // selected type without a record counts as speed 0, which then becomes the speed of the
        // whole march.
        if (count > 0) speeds.push_back(kind ? kind->speed : 0);
    }
    marchSpeed = speeds.empty() ? 0 : *std::min_element(speeds.begin(), speeds.end());
    post("msg_troops_time");
}

bool TroopsController::selHero(int delta) {
    if (selectedHeroCount + delta > maxHeroCount) return false;
    selectedHeroCount += delta;
    post("msg_troops_battle");
    return true;
}

// Fills the slots with empty ids instead of clearing the map. `generalsToSend` is therefore not
// empty afterwards, and `updateTmpBattleData` passes true for `withGenerals`.
void TroopsController::resetGeneralToSend() {
    for (int slot = 0; slot < maxHeroCount; ++slot) generalsToSend[slot] = "";
}

bool TroopsController::isHaveDefHeroInBattle() const {
    return std::any_of(battleSoldiers.begin(), battleSoldiers.end(),
                       [this](const auto& chosen) { return chosen.second > 0 && defenceMap.count(chosen.first); });
}

Dictionary* TroopsController::saveBattle() {
    Dictionary* soldiers = Dictionary::create();
    savedBattleTotal = 0;
    m_savedSoldiers.clear();
    for (const auto& [id, count] : battleSoldiers) {
        if (count <= 0) continue;
        soldiers->setObject(Integer::create(count), id);
        savedBattleTotal += count;
        const ArmyInfo* kind = ArmyController::findSoldiers(id);
        // The second number is the baseline from which `sendOut` later detects that a push has
        // already moved these soldiers.
        m_savedSoldiers[id] = {count, kind ? unansweredAway(*kind) : 0};
    }
    battleSaved = true;
    return soldiers;
}

void TroopsController::retSaveBattle() {
    // Clears the flag while testing it, so a repeated answer cannot move the same soldiers twice.
    if (!std::exchange(battleSaved, false)) return;
    for (const auto& [slot, uuid] : generalsToSend)
        if (GeneralInfo* general = findGeneral(uuid)) general->status = Marching;
    sendOut(m_savedSoldiers);
    reFreshDefInfo();
}

TroopsController::Departures TroopsController::takeSavedBattle() {
    battleSaved = false;
    return std::exchange(m_savedSoldiers, {});
}

int TroopsController::unansweredAway(const ArmyInfo& kind) const { return kind.march - countIn(m_sentOut, kind.armyId); }

void TroopsController::sendOut(const Departures& soldiers) {
    // Take the soldiers out of the army records, not out of `freeSoldiers`, which may already belong to the next march.
    for (const auto& [id, departure] : soldiers) {
        ArmyInfo* kind = ArmyController::findSoldiers(id);
        if (!kind) continue;
        // Example: 50 soldiers are ordered while `march` and `m_sentOut` are both 100, so
        // `awayBefore` is 0. If a push has raised `march` to 150, `gone` is 50 and nothing more
        // leaves. Without the push, `gone` is 0 and up to 50 leave now. The lower limit covers a
        // `march` that has fallen because soldiers returned.
        const int gone = std::clamp(unansweredAway(*kind) - departure.awayBefore, 0, departure.count);
        const int leaving = std::min(departure.count - gone, std::max(0, kind->free));
        kind->march += leaving;
        kind->free -= leaving;
        // Counts both parts, because `march` contains both by now. This brings `unansweredAway`
        // back to its earlier level, ready for the next march.
        m_sentOut[id] += gone + leaving;
    }
}

void TroopsController::reFreshDefInfo() {
    auto& posts = generals()->generalSlots;
    for (const auto& sent : generalsToSend) {
        // An empty slot can only match a post that is already empty, so clearing it changes
        // nothing.
        const auto held = std::find_if(posts.begin(), posts.end(), [&](const auto& each) { return each.second == sent.second; });
        if (held != posts.end()) held->second.clear();
    }
}

// The wall

void TroopsController::takeDefenders(const Dictionary* defence, bool areAutomatic) {
    defenceMap.clear();
    // A list chosen by the player leaves the automatic one intact, so `saveAutoDefence` can return
    // to it without a request.
    if (areAutomatic) autoDefenceMap.clear();
    if (!defence) return;
    for (const std::string& id : defence->keys()) {
        defenceMap[id] = defence->intForKey(id);
        // Only the presence of the key matters: the map is used as a set, through `count`, `size`
        // and `empty`.
        if (areAutomatic) autoDefenceMap[id] = 1;
    }
}

void TroopsController::initDefenceData(Dictionary* defence) {
    autoDefenceMap.clear();
    takeDefenders(defence, autoType == automatic);
}

void TroopsController::pushDefenceData(Dictionary* push) {
    takeDefenders(push->dictForKey("defense"), true);
    for (const auto& [id, value] : defenceMap)
        if (GeneralInfo* general = findGeneral(id)) general->status = Defending;
}

void TroopsController::updateTmpDefenceHeroData(const std::string& id, int value) {
    tmpDefenceMap[id] = value;
    // The old value is not compared, so call this only when the choice really changes; repeating a
    // value would count the general again.
    if (value == 0 || value == 1) selHero(value ? 1 : -1);
}

int TroopsController::updateTmpDefenceData(const std::string& id, int count, const std::string& kind) {
    const int before = choose(tmpDefenceMap[id], count, kind);
    tellChoice(before, tmpDefenceMap[id]);
    return tmpDefenceMap[id];
}

void TroopsController::saveDefence(int mode, bool showHint) {
    defenceString.clear();
    // Sends only ids, not counts: a = 1, b = 0 and c = 3 become "a:0|c:0".
    for (const auto& [id, value] : tmpDefenceMap)
        if (value >= 1) defenceString += (defenceString.empty() ? "" : "|") + id + ":0";
    for (auto& [uuid, general] : data()->generals) general->status = countIn(tmpDefenceMap, uuid) >= 1 ? Defending : Idle;
    // Must be set before the command is sent, because `retSaveDefence` reads it when the answer
    // arrives.
    showSaveHint = showHint;
    (new TroopsCommand("wall.defence", defenceString, mode))->sendAndRelease();
    autoType = mode;
}

void TroopsController::retSaveDefence(Dictionary* answer) {
    if (answer->has("errorCode")) return CCCommonUtils::flyText(lang("client.defenceNotSaved"));
    takeDefenders(answer->dictForKey("defense"), false);
    if (showSaveHint) CCCommonUtils::flyText(lang(defenceMap.empty() ? texts::nobodyDefendsWall : texts::troopsInGoodHands));
}

// Asks the server for an automatic defence only if no automatic list is known yet. Switching off
// is sent only while `autoFlag` is set, and clears it.
void TroopsController::saveAutoDefence(int mode) {
    const bool switchesOn = mode == automatic && autoDefenceMap.empty();
    const bool switchesOff = mode == 0 && autoFlag && autoType;
    if (switchesOff) autoFlag = false;
    if (switchesOn || switchesOff) {
        (new TroopsAutoCommand(mode))->sendAndRelease();
        autoType = mode;
    } else if (mode == automatic && autoType == 0) {
        // The automatic list is already known, so it is only shown as the current choice.
        // `autoType` stays 0 until `saveDefence` stores the new mode.
        reSetAutoDefHero();
    }
}

void TroopsController::retSaveAutoDefence(Dictionary* answer) {
    if (answer->has("errorCode")) return CCCommonUtils::flyText(lang("client.defenceNotSaved"));
    // Skips the answer to switching off, and a late answer to switching on if the player has
    // chosen manual defence in the meantime.
    if (autoType != automatic) return;
    takeDefenders(answer->dictForKey("defense"), true);
    reSetAutoDefHero();
}

// Rewrites existing entries of `tmpDefenceMap` and adds none, so the candidates must be in it
// beforehand. The hero count comes from the automatic list itself.
void TroopsController::reSetAutoDefHero() {
    for (auto& [id, value] : tmpDefenceMap) value = static_cast<int>(autoDefenceMap.count(id));
    selectedHeroCount = static_cast<int>(autoDefenceMap.size());
    post("msg_troops_battle");
}

void TroopsController::makeCurDefenceSoldiersType() {
    curDefenceSoldiersType = defenceSoldierSource;
    // Adds the arms of the defending generals with a count of 0, so that they appear in the list
    // too; `try_emplace` keeps a count that is already there.
    for (const auto& [uuid, value] : defenceMap)
        if (findGeneral(uuid)) curDefenceSoldiersType.try_emplace(armOfGeneral(uuid), 0);
}

void TroopsController::sortByIsHaveArmy(Array* generals, bool reverse) {
    unsigned firstWithout = 0;
    for (unsigned i = 0; i < generals->count(); ++i) {
        const auto* uuid = dynamic_cast<String*>(generals->objectAtIndex(i));
        // Everything before `firstWithout` has soldiers. Those generals keep their order, but the
        // others may not: with soldiers only for B and D, A B C D becomes B D C A.
        if (uuid && countIn(freeSnapshot, armOfGeneral(uuid->getCString())) > 0) generals->exchangeObjectAtIndex(firstWithout++, i);
    }
    if (reverse) generals->reverseObjects();
}

}
