/*
 * Holds a general's values and skills, filled either from the server's data by the constructor or
 * from the table "general" by setXMLGeneralInfo. Both pass the general to the manager's
 * addGeneralAbility for its skill trees; the constructor then reads the skill levels. The queries
 * look in skillTrees by the id of the tree and then that of the skill. Cooldowns are not kept per
 * general but in the manager's cdRecords.
 */
#include "Classes/model/lord/GeneralInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/lord/numbersIn.h"

namespace game {

// The lord is the first entry of the player's generals. Callers must expect null while there are
// none.
GeneralInfo* GeneralInfo::lord() { return data()->generals.empty() ? nullptr : data()->generals.begin()->second.get(); }

GeneralInfo::GeneralInfo(Dictionary* data)
    : uuid(data->stringForKey("uuid")),
      generalId(data->stringForKey("generalId")),
      pos(data->intForKey("pos")),
      num(data->intForKey("num")) {
    updateGeneralData(data);
    // This comes after updateGeneralData, so a color in the data does not outlast the constructor.
    // A later update can set it.
    color = 0;
    // The trees come before the levels, because takeSkillLevels visits only the skills that are
    // already in skillTrees.
    for (const char* tree : {skillTree::war, skillTree::growth}) generals()->addGeneralAbility(*this, tree);
    takeSkillLevels(data);
}

void GeneralInfo::updateGeneralData(Dictionary* data, bool) {
    const std::pair<const char*, int*> values[] = {
        {"maxForces", &maxForces}, {"level", &level},   {"exp", &exp}, {"maxExp", &maxExp}, {"att", &att},
        {"defence", &defence},     {"status", &status}, {"hp", &hp},   {"color", &color},   {"rank", &rank}};
    // An absent or empty value keeps the old one, so partial data is enough for an update. The
    // text "0" is not empty and does set 0.
    for (const auto& [key, value] : values)
        if (!data->stringForKey(key).empty()) *value = data->intForKey(key);
}

void GeneralInfo::takeSkillLevels(const Dictionary* data) {
    const Array* lists = data->arrayForKey("ability");
    for (const auto& [treeId, tree] : skillTrees)
        for (const auto& [id, skill] : tree) {
            // Reset first, so that a skill missing from the new lists falls back to 0. If several
            // lists name the skill, the last one counts.
            skill->level = 0;
            for (unsigned i = 0; lists && i < lists->count(); ++i)
                if (const Dictionary* levels = lists->dictAt(i)) take(levels, id, skill->level);
        }
}

void GeneralInfo::setXMLGeneralInfo(const std::string& id) {
    constexpr int firstMaxExp = 25;
    const Dictionary* row = CCCommonUtils::castDict(CCRapidXMLParser::getInstance()->getGroupByKey("general")->objectForKey(id));
    const float* growth = data()->generalConfig.heroUp;
    generalId = id;
    color = row->intForKey("color");
    level = 1;
    hp = row->intForKey("captain");
    // The level must already be 1 here. With a growth of 0.5 and an attack of 11, (1 + 0.5) * 11 =
    // 16.5 is cut to 16.
    att = static_cast<int>((level + growth[GeneralConfig::Attack]) * row->doubleForKey("attack"));
    defence = static_cast<int>((level + growth[GeneralConfig::Defence]) * row->doubleForKey("defense"));
    open = row->intForKey("open");
    // The costs are taken only as a pair; any other number of values keeps the earlier ones.
    if (const std::vector<int> cost = numbersIn(row->stringForKey("cost"), ";"); cost.size() == 2) {
        costFirst = cost[0];
        costSecond = cost[1];
    }
    ability = row->stringForKey("ability");
    generals()->addGeneralAbility(*this, ability);
    exp = 0;
    maxExp = firstMaxExp;
    // getName looks up generalId, which therefore has to be set before this.
    name = getName();
}

void GeneralInfo::parseCDTime(Dictionary* data) {
    auto& records = generals()->cdRecords;
    // The new data replaces all cooldowns, so those that are not sent again disappear. Without a
    // "skill" list, none remain.
    records.clear();
    const Array* skills = data->arrayForKey("skill");
    for (unsigned i = 0; skills && i < skills->count(); ++i) {
        if (!skills->dictAt(i)) continue;
        SkillCDInfo* record = SkillCDInfo::create();
        record->parse(skills->dictAt(i));
        // If a skill is sent twice, the later record replaces the earlier one.
        records[record->skillId] = record;
    }
}

std::string GeneralInfo::getName() const { return CCCommonUtils::getNameById(generalId); }

std::string GeneralInfo::getDesc() const { return lang(CCCommonUtils::getPropById(generalId, "description")); }

std::string GeneralInfo::getCostName(int kind) const {
    static const char* const names[] = {texts::woodInWorld, texts::stoneInWorld, texts::ironInWorld,
                                        texts::foodInWorld, texts::silverCost,   texts::goldCost};
    return kind >= 0 && kind < static_cast<int>(std::size(names)) ? lang(names[kind]) : "";
}

int GeneralInfo::getUsePoint(const std::string& treeId) const {
    const auto tree = skillTrees.find(treeId);
    // An unknown tree counts as one without spent points.
    if (tree == skillTrees.end()) return 0;
    int points = 0;
    for (const auto& [id, skill] : tree->second) points += skill->getTotalSkillPoint();
    return points;
}

GeneralSkillInfo* GeneralInfo::getSkill(const std::string& treeId, const std::string& skillId) const {
    const auto tree = skillTrees.find(treeId);
    if (tree == skillTrees.end()) return nullptr;
    const auto skill = tree->second.find(skillId);
    return skill == tree->second.end() ? nullptr : skill->second.get();
}

GeneralSkillInfo* GeneralInfo::findSkill(const std::string& skillId) const {
    // The war tree is searched first and so wins if both trees contain the id.
    GeneralSkillInfo* skill = getSkill(skillTree::war, skillId);
    return skill ? skill : getSkill(skillTree::growth, skillId);
}

bool GeneralInfo::checkHaveStudy(const std::string& skillId) const {
    const GeneralSkillInfo* skill = findSkill(skillId);
    return skill && skill->level > 0;
}

std::string GeneralInfo::getAbilityBySkillId(const std::string& skillId) const {
    // War is also the answer for a skill in neither tree, so the result does not prove that the
    // skill exists.
    return getSkill(skillTree::growth, skillId) ? skillTree::growth : skillTree::war;
}

int GeneralInfo::getAbilityIndex(const std::string& treeId) const {
    // An empty id gives the position after the last ability, such as 2 for two abilities. An
    // unknown id gives 0, the same as the first ability.
    if (treeId.empty()) return static_cast<int>(abilities.size());
    const auto found = std::find(abilities.begin(), abilities.end(), treeId);
    return found == abilities.end() ? 0 : static_cast<int>(found - abilities.begin());
}

}
