#pragma once

#include <initializer_list>

class DceWorldOpt;
class DseWorldOpt;

namespace server {

class Session;

/// Enters the answer to codes of the world map's request that cost something; a granted one also tells the player's gold and resources.
struct WorldOperations {
    WorldOperations(std::initializer_list<int> codes, int (*function)(Session&, const DceWorldOpt&, DseWorldOpt&));
};

}
