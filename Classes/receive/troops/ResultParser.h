#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Applies the gold and resources from an answer about soldiers or traps. Unused in the game.
class ResultParser {
public:
    static void parseResult(const std::string& command, const std::string& id, Dictionary* result);
};

/// Applies an answer of the hospital: the healed soldiers ("army"), the remaining wounded ("hospital"), gold and resources.
class TreatResultParser {
public:
    static void parseResult(const std::string& command, Dictionary* result);
};

}
