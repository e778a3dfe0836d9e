#pragma once

class DseGMMail;

namespace game {

/// Handler for the player's questions to the game masters, with their answers.
class GMMailReceive {
public:
    static void handleGMMailResponse(const DseGMMail& reply, int index);
};

}
