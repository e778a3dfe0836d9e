#pragma once

class DseExceptionPush;

namespace game {

/// Message that the server has ended this log-in, for example because the account has logged in on another device. Closes the connection
/// and informs the player.
class NetworkExceptionReceive {
public:
    static void handleResponse(const DseExceptionPush& push);
};

}
