#pragma once

class DseLogout;

namespace game {

/// Handles the message with which the server ends the log-in.
class LogoutReceive {
public:
    static void handleResponse(const DseLogout& reply, int index);
};

}
