#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/lord/GeneralSkillInfo.h"

namespace game {

/// The lord or another general, with the general's skill trees.
class GeneralInfo : public Object {
public:
    using SkillTree = std::map<std::string, Ref<GeneralSkillInfo>>;
    /// Returns the lord, who is the player's first general; null before the log-in.
    static GeneralInfo* lord();

    GeneralInfo() = default;
    explicit GeneralInfo(Dictionary* data);
    /// Updates the fields whose keys `data` contains.
    void updateGeneralData(Dictionary* data, bool = false);
    /// Reads the skill levels from "ability"; skills that are missing there become level 0.
    void takeSkillLevels(const Dictionary* data);
    /// Sets the initial values of a general. Unused in the game.
    void setXMLGeneralInfo(const std::string& id);
    /// Replaces GeneralManager's cool-down records with those in "skill".
    void parseCDTime(Dictionary* data);

    std::string getName() const;
    std::string getDesc() const;
    std::string getCostName(int kind) const;
    int getPower() const { return 0; }

    /// Returns how many skill points are spent in this tree.
    int getUsePoint(const std::string& treeId) const;
    /// Returns a skill of this tree; null if the tree or the skill is missing.
    GeneralSkillInfo* getSkill(const std::string& treeId, const std::string& skillId) const;
    /// Searches the trees `war` and `growth` for the skill; returns null if it is missing.
    GeneralSkillInfo* findSkill(const std::string& skillId) const;
    bool checkHaveStudy(const std::string& skillId) const;
    std::string getAbilityBySkillId(const std::string& skillId) const;
    int getAbilityIndex(const std::string& treeId) const;

    std::string uuid, generalId;
    int level = 0, att = 0, defence = 0, hp = 0, maxForces = 0, exp = 0, maxExp = 0;
    int pos = 0, status = 0, open = 0, color = 0, num = 0, rank = 0;
    int costFirst = 0, costSecond = 0;
    std::string ability;  // the id of the general's first skill tree
    std::string name;
    /// `abilities`: ids of the general's skill trees. `selectableAbilities`: ids of the trees of which the player may add one.
    std::vector<std::string> abilities, selectableAbilities;
    std::map<std::string, SkillTree> skillTrees;
};

}
