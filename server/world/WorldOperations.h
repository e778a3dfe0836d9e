#pragma once

#include <initializer_list>

class DceWorldOpt;
class DseWorldOpt;

namespace server {

class Session;

/// Registers the function that answers the world map's requests with these operation codes. For operations that cost something: the reply
/// also receives the player's remaining gold and resources.
struct WorldOperations {
    WorldOperations(std::initializer_list<int> codes, int (*function)(Session&, const DceWorldOpt&, DseWorldOpt&));
};

}
