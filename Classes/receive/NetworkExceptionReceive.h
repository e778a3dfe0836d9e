#pragma once

class DseExceptionPush;

namespace game {

/// Message that the server has ended this log-in. Either the account has logged in on another device, or the server is under maintenance.
/// Closes the connection and informs the player.
class NetworkExceptionReceive {
public:
    static void handleResponse(const DseExceptionPush& push);
};

}
