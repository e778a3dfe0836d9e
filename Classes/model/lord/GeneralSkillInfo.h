#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The lord's skill trees, by their row in the tables. The third has a name and a colour, but no skills.
namespace skillTree {
constexpr const char *war = "50000", *growth = "50001", *support = "50002";
}

/// One skill of a general's tree, and how far he has learned it.
class GeneralSkillInfo : public Object {
public:
    /// Another skill at this level or higher.
    struct Condition {
        std::string skillId;
        int level = 0;
    };
    static GeneralSkillInfo* create(const std::string& skillId, int level, const std::string& generalUid, const std::string& treeId);
    virtual bool init();

    int getTotalSkillPoint() const { return level; }
    int getUpgradeSkillPointNeed() const { return 1; }
    bool isAtMaximum() const { return level >= maxLevel; }
    /// Used by hand, in place of giving a lasting bonus.
    bool isActive() const { return effectType >= 10 && effectType <= 15; }
    /// Any one of them unlocks the skill.
    std::vector<Condition> getConditions() const;
    bool isLocked() const;
    bool canConnect(const std::string& otherSkillId) const;
    /// A skill's description with its values filled in; "" when the row has not the values that the text needs.
    static std::string describe(const std::string& skillId);

    std::string skillId;
    int level = 0;
    std::string generalUid, treeId;
    int column = 0, row = 0;
    int maxLevel = 0, effectType = 0;
    int typeValue = 0;                         // 0: the values are hundredths of a percent
    std::vector<float> baseValues, addValues;  // last effect first, as are the ids
    std::vector<std::string> desValues;
    std::vector<int> effectIds;
    std::vector<std::string> relations;  // the skills that it leads to
};

/// When an active skill can be used again.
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
