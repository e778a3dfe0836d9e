#pragma once

class DseWorldOpt;

namespace game {

/// Handles the answers to requests of the world map. The decoded result goes to the callback of the request, and to the observers of the
/// notification that a table in the source file names.
class WorldMapReceive {
public:
    static void handleResponse(const DseWorldOpt& reply, int index);
};

}
