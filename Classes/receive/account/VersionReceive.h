#pragma once

class DseVersion;

namespace game {

/// Keeps what the server says about versions and updates, then asks for the player's state.
class VersionReceive {
public:
    static void handleResponse(const DseVersion& reply);
    /// Drops the offer of a newer application that the player would get from elsewhere than the package says.
    static void refuseForeignOffer();
};

}
