#pragma once

class DseLogout;

namespace game {

/// Handles the server's message that the player has been logged out.
class LogoutReceive {
public:
    static void handleResponse(const DseLogout& reply, int index);
};

}
