/*
 * Builds a general's skill from its id, its level and its row in the configuration table, and
 * checks its unlocking conditions. create() sets the ids before init() runs, because init() finds
 * the row by `skillId`. isLocked() asks the general who owns the skill, whereas canConnect() asks
 * the lord. Both read the conditions from the table again at each call.
 */
#include "Classes/model/lord/GeneralSkillInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/GeneralInfo.h"

namespace game {

namespace {
// Puts each number in front of the earlier ones, so "1|2|3" becomes {3, 2, 1}.
template <class Number>
std::vector<Number> lastFirst(const std::string& list) {
    std::vector<Number> numbers;
    for (const std::string& piece : CCCommonUtils::splitString(list, "|"))
        numbers.insert(numbers.begin(), static_cast<Number>(text::toDouble(piece)));
    return numbers;
}
}

GeneralSkillInfo* GeneralSkillInfo::create(const std::string& skillId, int level, const std::string& generalUid,
                                           const std::string& treeId) {
    auto* skill = new GeneralSkillInfo;
    skill->skillId = skillId;
    skill->level = level;
    skill->generalUid = generalUid;
    skill->treeId = treeId;
    return initialised(skill);
}

bool GeneralSkillInfo::init() {
    const Dictionary* rules = CCRapidXMLParser::getInstance()->getObjectByKey(skillId);
    maxLevel = rules->intForKey("max_lv");
    effectType = rules->intForKey("type");
    typeValue = rules->intForKey("type_value");
    // These three lists must all be reversed, so that one index gives an effect and its two
    // values. `desValues` below keeps the order of the table.
    baseValues = lastFirst<float>(rules->stringForKey("base"));
    addValues = lastFirst<float>(rules->stringForKey("add"));
    effectIds = lastFirst<int>(rules->stringForKey("para1"));
    desValues = CCCommonUtils::splitString(rules->stringForKey("des_value"), "|");
    return true;
}

// Splits entries such as "skill;level|skill;level". An entry without a level is dropped and so
// cannot lock the skill.
std::vector<GeneralSkillInfo::Condition> GeneralSkillInfo::getConditions() const {
    std::vector<Condition> conditions;
    for (const std::string& entry : CCCommonUtils::splitString(CCCommonUtils::getPropById(skillId, "condition_skill"), "|")) {
        const std::vector<std::string> parts = CCCommonUtils::splitString(entry, ";");
        if (parts.size() >= 2) conditions.push_back({parts[0], text::toInt(parts[1])});
    }
    return conditions;
}

bool GeneralSkillInfo::isLocked() const {
    // The order of the checks matters: a skill that already has a level counts as unlocked without
    // a look at its conditions, even if its general is unknown.
    if (generalUid.empty()) return true;
    if (level > 0) return false;
    const auto owner = data()->generals.find(generalUid);
    if (owner == data()->generals.end()) return true;
    const std::vector<Condition> conditions = getConditions();
    const auto isMet = [&](const Condition& condition) {
        // The other skill is searched only in this skill's own tree; a missing one counts as a
        // condition that is not met.
        const GeneralSkillInfo* other = owner->second->getSkill(treeId, condition.skillId);
        return other && other->level >= condition.level;
    };
    // A skill without conditions is unlocked. With conditions of level 3 and level 5 on two
    // skills, levels 3 and 0 are enough.
    return !conditions.empty() && std::none_of(conditions.begin(), conditions.end(), isMet);
}

// Returns false only if the lord has the other skill below the level that this skill demands of
// it. Without a lord, or if the other skill is not a condition, the result is true.
bool GeneralSkillInfo::canConnect(const std::string& otherSkillId) const {
    const GeneralInfo* lord = GeneralInfo::lord();
    const GeneralSkillInfo* other = lord ? lord->findSkill(otherSkillId) : nullptr;
    for (const Condition& condition : getConditions())
        if (other && condition.skillId == otherSkillId && other->level < condition.level) return false;
    return true;
}

std::string GeneralSkillInfo::describe(const std::string& skillId) {
    const Dictionary* rules = CCRapidXMLParser::getInstance()->getObjectByKey(skillId);
    const std::string textId = rules->stringForKey("description"), base = rules->stringForKey("base");
    const int type = rules->intForKey("type");
    // These types show the whole "base" text as one value, and type 14 splits it into two, in the
    // order of the table.
    if (type == 12 || type == 13 || type == 15) return lang(textId, base);
    if (type != 14) return lang(textId);
    const std::vector<std::string> values = CCCommonUtils::splitString(base, "|");
    return values.size() == 2 ? lang(textId, values[0], values[1]) : "";
}

void SkillCDInfo::parse(Dictionary* data) {
    take(data, "uuid", uuid);
    take(data, "ownerId", ownerId);
    take(data, "skillId", skillId);
    take(data, "stat", stat);
    startTime = data->doubleForKey("startTime");
    endTime = data->doubleForKey("endTime");
}

}
