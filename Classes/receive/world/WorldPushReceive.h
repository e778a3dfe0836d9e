#pragma once

class DseWorldPush;

namespace game {

/// Handles notifications of the world map that the player has not requested. Passes decoded marches and tiles to the handler of each event.
class WorldPushReceive {
public:
    static void handleResponse(const DseWorldPush& push);
};

}
