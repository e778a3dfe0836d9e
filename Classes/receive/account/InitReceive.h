#pragma once

class DseInit;

namespace game {

/// Handles the player's whole state, which the server sends after each connect.
class InitReceive {
public:
    static void handleResponse(const DseInit& reply);
};

}
