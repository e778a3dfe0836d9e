#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A row of a ranking of alliances.
class AllianceRankInfo : public Object {
public:
    explicit AllianceRankInfo(const Dictionary* data);
    std::string alliancename, abbr, uid, icon, leader;
    unsigned fightpower = 0, armyKill = 0, nums = 0;
};

}
