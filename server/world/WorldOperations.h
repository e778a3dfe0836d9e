#pragma once

#include <initializer_list>

class DceWorldOpt;
class DseWorldOpt;

namespace server {

class Session;

/// Registers the answer to operation codes of the world map's request that cost something. When the request is granted, the
/// player's gold and resources are added to the reply.
struct WorldOperations {
    WorldOperations(std::initializer_list<int> codes, int (*function)(Session&, const DceWorldOpt&, DseWorldOpt&));
};

}
