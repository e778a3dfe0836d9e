/*
 * Holds one battle with separate fields for attacker and defender. `parseInfo` fills only some of
 * them; the others keep their defaults until set elsewhere.
 */
#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The result of one of the alliance's battles.
class AllianceFightInfo : public Object {
public:
    void parseInfo(const Dictionary* row);

    double time = 0;
    int win = 0, type = 0, role = 0, attackKill = 0, defKill = 0;
    std::string attackName, attackAID, attackAlliance, attAsn;
    std::string defName, defAID, defAlliance, defAsn;
    std::string reward, monsterId;
    bool selfIsAtt = false;
};

}
