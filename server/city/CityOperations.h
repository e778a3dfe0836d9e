#pragma once

#include <initializer_list>

#include "DceBaseModify.pb.h"
#include "DseBaseModify.pb.h"

namespace server {

class Session;

/// Enters what a feature does with these codes of the city request. Returns what the reply tells as `ret`; the player's
/// gold and resources are added where the protocol promises them.
struct CityOperations {
    using Function = int (*)(Session&, const DceBaseModify&, DseBaseModify&);
    CityOperations(std::initializer_list<int> codes, Function function);
};

}
