#pragma once

class DseAuthState;

namespace game {

/// Handles the server's answer to the log-in. Continues with the version exchange, or tells the player why the log-in was refused.
class AuthReceive {
public:
    static void handleResponse(const DseAuthState& reply);
};

}
