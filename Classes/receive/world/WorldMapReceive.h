#pragma once

class DseWorldOpt;

namespace game {

/// Handles the answers to requests of the world map. The decoded result goes to the callback of the request. For some operations, it is
/// also posted as a notification: see the table in the source file.
class WorldMapReceive {
public:
    static void handleResponse(const DseWorldOpt& reply, int index);
};

}
