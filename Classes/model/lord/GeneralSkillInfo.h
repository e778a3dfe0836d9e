#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The ids of the lord's skill trees in the configuration tables. The third tree has a name and a colour, but no skills.
namespace skillTree {
constexpr const char *war = "50000", *growth = "50001", *support = "50002";
}

/// One skill in a general's tree, with its current level.
class GeneralSkillInfo : public Object {
public:
    /// Condition for unlocking the skill: another skill must have at least this level.
    struct Condition {
        std::string skillId;
        int level = 0;
    };
    static GeneralSkillInfo* create(const std::string& skillId, int level, const std::string& generalUid, const std::string& treeId);
    virtual bool init();

    int getTotalSkillPoint() const { return level; }
    int getUpgradeSkillPointNeed() const { return 1; }
    bool isAtMaximum() const { return level >= maxLevel; }
    /// Returns whether the player activates the skill by hand. All other skills give a permanent bonus.
    bool isActive() const { return effectType >= 10 && effectType <= 15; }
    /// Returns the conditions for unlocking the skill; meeting one of them is enough.
    std::vector<Condition> getConditions() const;
    bool isLocked() const;
    bool canConnect(const std::string& otherSkillId) const;
    /// Returns the skill's description with its values; "" if the text needs two values and the table has not exactly two.
    static std::string describe(const std::string& skillId);

    std::string skillId;
    int level = 0;
    std::string generalUid, treeId;
    int column = 0, row = 0;
    int maxLevel = 0, effectType = 0;
    int typeValue = 0;  // unit of `baseValues` and `addValues`: 0 for hundredths of a percent, otherwise plain numbers
    /// One value for each of `effectIds`. The configuration table has these values and ids in reverse order.
    std::vector<float> baseValues, addValues;
    std::vector<std::string> desValues;
    std::vector<int> effectIds;
    std::vector<std::string> relations;  // ids of the skills that this one leads to
};

/// The cool-down of an active skill.
class SkillCDInfo : public Object {
public:
    static SkillCDInfo* create() { return initialised(new SkillCDInfo); }
    virtual bool init() { return true; }
    void parse(Dictionary* data);

    std::string uuid, ownerId, skillId;
    double startTime = 0, endTime = 0;
    int stat = 0;
};

}
