#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/lord/GeneralSkillInfo.h"

namespace game {

/// The lord or another general, with his skill trees.
class GeneralInfo : public Object {
public:
    using SkillTree = std::map<std::string, Ref<GeneralSkillInfo>>;
    /// The player's first general; null before the log-in.
    static GeneralInfo* lord();

    GeneralInfo() = default;
    explicit GeneralInfo(Dictionary* data);
    /// Takes every present value.
    void updateGeneralData(Dictionary* data, bool = false);
    /// The levels under "ability"; skills that it does not name are not learned.
    void takeSkillLevels(const Dictionary* data);
    /// A fresh general as the table describes him.
    void setXMLGeneralInfo(const std::string& id);
    /// Replaces the manager's cool-down records by those under "skill".
    void parseCDTime(Dictionary* data);

    std::string getName() const;
    std::string getDesc() const;
    std::string getCostName(int kind) const;
    int getPower() const { return 0; }

    /// Points spent in a tree.
    int getUsePoint(const std::string& treeId) const;
    /// Null when the tree or the skill is missing.
    GeneralSkillInfo* getSkill(const std::string& treeId, const std::string& skillId) const;
    /// The same, in whichever tree.
    GeneralSkillInfo* findSkill(const std::string& skillId) const;
    bool checkHaveStudy(const std::string& skillId) const;
    std::string getAbilityBySkillId(const std::string& skillId) const;
    int getAbilityIndex(const std::string& treeId) const;

    std::string uuid, generalId;
    int level = 0, att = 0, defence = 0, hp = 0, maxForces = 0, exp = 0, maxExp = 0;
    int pos = 0, status = 0, open = 0, color = 0, num = 0, rank = 0;
    int costFirst = 0, costSecond = 0;
    std::string ability;  // the tree that he starts with
    std::string name;
    /// Ids of trees: those he has, and those he may choose.
    std::vector<std::string> abilities, selectableAbilities;
    std::map<std::string, SkillTree> skillTrees;
};

}
