#pragma once

class DseWorldPush;

namespace game {

/// What happens on the world map without the player asking. Marches and tiles go, decoded, to the handler of the event.
class WorldPushReceive {
public:
    static void handleResponse(const DseWorldPush& push);
};

}
