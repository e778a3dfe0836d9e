#pragma once

#include <initializer_list>

#include "DceBaseModify.pb.h"
#include "DseBaseModify.pb.h"

namespace server {

class Session;

/// Registers the answer to some operation codes of the city request. The function returns the reply's `ret`. The player's gold and
/// resources are added to the reply where the protocol promises them.
struct CityOperations {
    using Function = int (*)(Session&, const DceBaseModify&, DseBaseModify&);
    CityOperations(std::initializer_list<int> codes, Function function);
};

}
