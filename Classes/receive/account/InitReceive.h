#pragma once

class DseInit;

namespace game {

/// Handles the player's state, which `InitDataParse::ask` has requested.
class InitReceive {
public:
    static void handleResponse(const DseInit& reply);
};

}
