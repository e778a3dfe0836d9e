#pragma once

class DseAuthState;

namespace game {

/// The server's answer to the log-in line: goes on to the version exchange, or tells why the player cannot enter.
class AuthReceive {
public:
    static void handleResponse(const DseAuthState& reply);
};

}
