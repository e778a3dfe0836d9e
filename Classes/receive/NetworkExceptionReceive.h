#pragma once

class DseExceptionPush;

namespace game {

/// Message with which the server ends this log-in, because of another device or for maintenance. Closes the connection and informs the
/// player.
class NetworkExceptionReceive {
public:
    static void handleResponse(const DseExceptionPush& push);
};

}
