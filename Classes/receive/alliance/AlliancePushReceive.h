#pragma once

class DseAlliancePush;

namespace game {

/// What happens in the alliance without the player asking: he is taken in or sent away, members need help or give it.
class AlliancePushReceive {
public:
    static void handleResponse(const DseAlliancePush& push);
};

}
