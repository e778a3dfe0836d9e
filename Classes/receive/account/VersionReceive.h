#pragma once

class DseVersion;

namespace game {

/// Stores the server's information about versions and updates, then requests the player's state.
class VersionReceive {
public:
    static void handleResponse(const DseVersion& reply);
    /// Discards the offer of a newer app if its download address is not in one of the allowed stores. The `store` key of the `Settings`
    /// lists these stores.
    static void refuseForeignOffer();
};

}
