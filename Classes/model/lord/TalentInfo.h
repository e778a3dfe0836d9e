#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// One talent of the lord. Talents form their own tree, separate from the skills. No screen shows them, and they have no effect.
class TalentInfo : public Object {
public:
    /// Condition for unlocking the talent: another talent must have at least this level.
    struct Condition {
        int id = 0, level = 0;
    };
    TalentInfo() = default;
    explicit TalentInfo(Dictionary* row);

    std::vector<Condition> getUnmetConditions() const;
    /// Returns true if the talent is unlocked, despite the function's name.
    bool isLock() const { return getUnmetConditions().empty(); }
    /// Returns the talent's value at this level; 0 if the table has none.
    int valueAt(int level) const;

    int id = 0, level = 0, maxLevel = 0, effect = 0;
    std::string open;      // conditions for unlocking: "talent;level|…"
    std::string relation;  // grid cells to which the screen draws lines from this talent: "column,row|…"
    int siteX = 0, siteY = 0;
    std::vector<int> values;
};

}
