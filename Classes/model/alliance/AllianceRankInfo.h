/*
 * Describes one ranked alliance. The two scores are unsigned because `update` reads them with
 * `takeScore`, which clamps to that range.
 */
#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A row of a ranking of alliances.
class AllianceRankInfo : public Object {
public:
    static AllianceRankInfo* create();
    void update(const Dictionary* row);

    std::string allianceName, abbr, uid, icon, leader;
    unsigned fightPower = 0, armyKill = 0;
    int nums = 0;

private:
    using Object::update;
};

}
