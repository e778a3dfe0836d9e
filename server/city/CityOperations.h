#pragma once

#include <initializer_list>

#include "DceBaseModify.pb.h"
#include "DseBaseModify.pb.h"

namespace server {

class Session;

/// Registers `function` as the answer to these operation codes of the city request. `function` returns the reply's `ret`, and need not fill
/// in the player's gold and resources.
struct CityOperations {
    using Function = int (*)(Session&, const DceBaseModify&, DseBaseModify&);
    CityOperations(std::initializer_list<int> codes, Function function);
};

}
