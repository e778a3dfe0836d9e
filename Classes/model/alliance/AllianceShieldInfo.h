#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A player or an alliance that is blocked from the message board of the player's alliance.
class AllianceShieldInfo : public Object {
public:
    enum Type { BlockedPlayer = 1, BlockedAlliance = 2 };

    static AllianceShieldInfo* create(const Dictionary* row);

    std::string name, uuid, allianceId, icon, abbr, uid;
    int type = 0, picVer = 0;
};

}
