#pragma once

class DseExceptionPush;

namespace game {

/// The server ends this log-in, because of another device or for maintenance: closes the link and says so.
class NetworkExceptionReceive {
public:
    static void handleResponse(const DseExceptionPush& push);
};

}
