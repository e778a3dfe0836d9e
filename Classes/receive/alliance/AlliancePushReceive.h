#pragma once

class DseAlliancePush;

namespace game {

/// Handles pushes about the alliance: the player is accepted or expelled, and members ask for help or give it.
class AlliancePushReceive {
public:
    static void handleResponse(const DseAlliancePush& push);
};

}
