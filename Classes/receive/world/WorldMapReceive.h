#pragma once

class DseWorldOpt;

namespace game {

/// Handles the answers to requests of the world map. The decoded result goes to the callback of the request and is posted under the name in
/// the table of answers.
class WorldMapReceive {
public:
    static void handleResponse(const DseWorldOpt& reply, int index);
};

}
