#pragma once

class DseAlliancePush;

namespace game {

/// Handles pushes about the player's alliance.
class AlliancePushReceive {
public:
    static void handleResponse(const DseAlliancePush& push);
};

}
