#pragma once

#include <initializer_list>

class DceWorldOpt;
class DseWorldOpt;

namespace server {

class Session;

/// Registers the function that answers the world map's requests with these operation codes. Use this for operations that cost something: it
/// adds the player's remaining gold and resources to the reply.
struct WorldOperations {
    WorldOperations(std::initializer_list<int> codes, int (*function)(Session&, const DceWorldOpt&, DseWorldOpt&));
};

}
