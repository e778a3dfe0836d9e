/*
 * Builds skill trees from the table "talent", changes skill levels, and sums what learned skills
 * add to each effect. `effectValues` is a cache of these sums, and changing a level does not
 * refresh it. The order is therefore to raise the level with `updateGeneralSkill`, then call
 * `saveSkill`, which rebuilds the cache and sends the level. If the server refuses,
 * `saveSkillFail` takes one level back and rebuilds the cache again.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/net/request/lord.h"

// Skill trees, their points, and the effects of learned skills.

namespace game {

namespace {
constexpr const char* protectingSkill = "612000";

/// Returns the "type" that the tree's skills have in the table "talent"; 0 if the tree has no skills.
int typeOfTree(const std::string& treeId) { return treeId == skillTree::war ? 1 : treeId == skillTree::growth ? 2 : 0; }

// Adds one skill's share to the sums; table values are hundredths. With "para1" 5, "base" 100 and
// "add" 50, a skill at level 3 adds (100 + 2 * 50) / 100 = 2 to effect 5. The level must be at
// least 1, because level 0 would give "base" minus "add".
void addEffects(const GeneralSkillInfo& skill, std::map<int, float>& sums) {
    const Dictionary* row = CCRapidXMLParser::getInstance()->getObjectByKey(skill.skillId);
    const std::vector<int> effects = numbersIn(row->stringForKey("para1"), "|"), base = numbersIn(row->stringForKey("base"), "|"),
                           add = numbersIn(row->stringForKey("add"), "|");
    // The three lists belong together by position. A row whose lists differ in length adds
    // nothing, which keeps the loop from reading past the shorter ones.
    if (base.size() != effects.size() || add.size() != effects.size()) return;
    for (std::size_t i = 0; i < effects.size(); ++i) sums[effects[i]] += static_cast<float>(base[i] + (skill.level - 1) * add[i]) / 100;
}

}

// Trees

GeneralInfo::SkillTree GeneralManager::makeTree(const std::string& treeId, const std::string& generalUid) {
    GeneralInfo::SkillTree tree;
    const int type = typeOfTree(treeId);
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("talent");
    for (const std::string& id : rows->keys()) {
        const Dictionary* row = rows->dictForKey(id);
        // Testing `type` for 0 keeps an unknown tree empty; otherwise it would collect the rows
        // whose "type" is 0.
        if (!type || row->intForKey("type") != type) continue;
        GeneralSkillInfo* skill = GeneralSkillInfo::create(id, 0, generalUid, treeId);
        const std::vector<int> place = numbersIn(row->stringForKey("position"), ";", 2);
        skill->row = place[0];
        // The table counts columns from one lower than `column` does: a "position" of "3;1" means
        // row 3, column 2.
        skill->column = place[1] + 1;
        skill->relations = CCCommonUtils::splitString(row->stringForKey("relation"), ";");
        tree[id] = skill;
    }
    return tree;
}

void GeneralManager::addGeneralAbility(GeneralInfo& general, const std::string& treeId) {
    if (!typeOfTree(treeId)) return;
    // Puts a new tree with every skill at level 0 in place of one that the general may already
    // have under this id.
    general.skillTrees[treeId] = makeTree(treeId, general.uuid);
    general.abilities.push_back(treeId);
    post("generalAbilityChoose");
}

void GeneralManager::removeGeneralAbility(GeneralInfo& general, const std::string& treeId) {
    const std::string id = treeId;  // a copy, because `treeId` may refer to an element of the list that is changed below
    general.skillTrees.erase(id);
    general.abilities.erase(std::remove(general.abilities.begin(), general.abilities.end(), id), general.abilities.end());
}

void GeneralManager::resetGeneralAbility(GeneralInfo& general, const std::string& treeIds) {
    general.selectableAbilities = CCCommonUtils::splitString(treeIds, "|");
}

// Points

int GeneralManager::pointsOfPlayerLevel() { return rowOfLevel(PlayerInfo::levelRows, data()->playerInfo.level)->intForKey("endowment"); }

int GeneralManager::getTotalUsedSkillPoint(const GeneralInfo& general) const {
    int used = 0;
    for (const auto& [treeId, tree] : general.skillTrees) used += general.getUsePoint(treeId);
    return used;
}

int GeneralManager::getFreePointsOfLord() const { return GeneralInfo::lord() ? getTotalFreeSkillPoint(*GeneralInfo::lord()) : 0; }

void GeneralManager::updateGeneralSkill(GeneralInfo& general, const std::string& treeId, const std::string& skillId, int level) {
    GeneralSkillInfo* skill = general.getSkill(treeId, skillId);
    if (!skill) return;
    // Changes only the record. The effects keep their old sums until
    // `resetGeneralSkillEffectValue` runs, for example through `saveSkill`.
    skill->level = level;
    post("generalSkillUpdate");
}

void GeneralManager::saveSkill(const std::string& treeId, const std::string& skillId) {
    const GeneralInfo* lord = GeneralInfo::lord();
    if (!lord || !lord->skillTrees.count(treeId)) return;
    const GeneralSkillInfo* skill = lord->getSkill(treeId, skillId);
    // The new level takes effect at once, before the server has answered; `saveSkillFail` corrects
    // the sums if saving fails.
    resetGeneralSkillEffectValue();
    pendingTreeId = treeId;
    pendingSkillId = skillId;
    // `saveSkillFail` lowers the pending skill. Make this skill pending again, because the player may have raised another one meanwhile.
    const auto undo = [manager = Ref<GeneralManager>(this), treeId, skillId] {
        manager->pendingTreeId = treeId;
        manager->pendingSkillId = skillId;
        manager->saveSkillFail();
        post("saveSkillFAIL", String::create(skillTree::war));
    };
    // Sends the level reached, not the step. The callback has its own copies of both ids and a
    // reference to the manager, because it runs later, when the caller's strings or the shared
    // instance may be gone.
    request::saveTalent(lord->uuid, text::toInt(skillId), skill ? skill->level : 0, Outcome().failed(undo));
}

void GeneralManager::saveSkillFail() {
    if (pendingTreeId.empty() || pendingSkillId.empty()) return;
    const GeneralInfo* lord = GeneralInfo::lord();
    GeneralSkillInfo* skill = lord ? lord->getSkill(pendingTreeId, pendingSkillId) : nullptr;
    // The check keeps the level from falling below 0 if the skills have been reset in the
    // meantime.
    if (skill && skill->level > 0) --skill->level;
    // Clearing the ids means that a second call without a new pending skill does nothing, so one
    // failure costs one level.
    pendingTreeId.clear();
    pendingSkillId.clear();
    resetGeneralSkillEffectValue();
}

void GeneralManager::forgetSkills() {
    // An empty dictionary stands for a server message in which no skill has been learned.
    if (GeneralInfo* lord = GeneralInfo::lord()) lord->takeSkillLevels(Dictionary::create());
    resetGeneralSkillEffectValue();
}

// Effects

void GeneralManager::resetGeneralSkillEffectValue() {
    // Rebuilt from nothing, so that lowered or reset skills leave no remainder. Skills of all
    // generals count, not just the lord's, and those that share an effect add up.
    effectValues.clear();
    for (const auto& [uuid, general] : data()->generals)
        for (const auto& [treeId, tree] : general->skillTrees)
            for (const auto& [id, skill] : tree)
                if (skill->level > 0) addEffects(*skill, effectValues);
}

float GeneralManager::getValueByEffect(int effect) const {
    const auto found = effectValues.find(effect);
    return found == effectValues.end() ? 0 : found->second;
}

int GeneralManager::getCoolDownLeft(const std::string& skillId) const {
    const auto record = cdRecords.find(skillId);
    // With an `endTime` of 1000, 60 seconds are left at 940 and none from 1000 on. A skill without
    // a record has no cool-down.
    return record == cdRecords.end() ? 0 : std::max(0, static_cast<int>(record->second->endTime - now()));
}

int GeneralManager::getProtectTime() const {
    const auto record = cdRecords.find(protectingSkill);
    return record == cdRecords.end() ? 0 : std::max(0, static_cast<int>(now() - record->second->endTime));
}

// Skills and tree levels that the player has already viewed

bool GeneralManager::isSkillClick(const std::string& generalUid, const std::string& skillId) const {
    return defaults()->getIntegerForKey(generalUid + "_" + skillId) == 1;
}

void GeneralManager::saveSkillClick(const std::string& generalUid, const std::string& skillId) {
    defaults()->setIntegerForKey(generalUid + "_" + skillId, 1);
    // Written out at once, so that the mark is not lost if the game ends soon after.
    defaults()->flush();
}

bool GeneralManager::isAbilityLevelClick(const std::string& treeId, int level) const {
    // One number per tree holds the highest level viewed, so viewing level 5 marks levels 1 to 5.
    // The key names no general, so all generals share the mark.
    return defaults()->getIntegerForKey(treeId + "_clickLevel") >= level;
}

void GeneralManager::saveAbilityLevelClick(const std::string& treeId, int level) {
    // Keeps the stored number from falling: after level 5, saving level 3 changes nothing.
    if (isAbilityLevelClick(treeId, level)) return;
    defaults()->setIntegerForKey(treeId + "_clickLevel", level);
    defaults()->flush();
}

}
