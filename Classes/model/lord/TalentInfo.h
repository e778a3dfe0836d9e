#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// One talent of the lord: a tree of its own beside his skills, whose values are only shown.
class TalentInfo : public Object {
public:
    /// Another talent at this level or higher.
    struct Condition {
        int id = 0, level = 0;
    };
    TalentInfo() = default;
    explicit TalentInfo(Dictionary* row);

    std::vector<Condition> getUnmetConditions() const;
    /// True when the talent is open, whatever the name says.
    bool isLock() const { return getUnmetConditions().empty(); }
    /// 0 for a level that has none.
    int valueAt(int level) const;

    int id = 0, level = 0, maxLevel = 0, effect = 0;
    std::string open;      // "talent;level|…"
    std::string relation;  // where its lines lead: "column,row|…"
    int siteX = 0, siteY = 0;
    std::vector<int> values;
};

}
