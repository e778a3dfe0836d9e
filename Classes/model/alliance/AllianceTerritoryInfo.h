#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A building of an alliance on the world map. Unused in the game.
class AllianceTerritoryInfo : public Object {
public:
    void parseInfo(const Dictionary* row);

    std::string uid, name, allianceAbbr, allianceName, pic;
    int stat = 0, level = 0, curDef = 0, tq = 0, pointId = 0, type = 0, resType = 0, count = 0;
    bool owner = false, isParsed = false;
};

}
