#pragma once

class DseVersion;

namespace game {

/// Stores the server's information about versions and updates, then requests the player's state.
class VersionReceive {
public:
    static void handleResponse(const DseVersion& reply);
    /// Withdraws the offer of a newer app if its address is not in one of the stores that the package lists.
    static void refuseForeignOffer();
};

}
