#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Applies what an answer about traps says of gold and resources.
class ResultParser {
public:
    static void parseResult(const std::string& command, const std::string& id, Dictionary* result);
};

/// Applies an answer of the hospital: who is well again ("army"), who still waits ("hospital"), gold and resources.
class TreatResultParser {
public:
    static void parseResult(const std::string& command, Dictionary* result);
};

}
