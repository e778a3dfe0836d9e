#pragma once

class DseVersion;

namespace game {

/// Keeps what the server says about versions and updates, then asks for the player's state.
class VersionReceive {
public:
    static void handleResponse(const DseVersion& reply);
};

}
