#pragma once

class DseGMMail;

namespace game {

/// The player's questions to the game masters, with their answers.
class GMMailReceive {
public:
    static void handleGMMailResponse(const DseGMMail& reply, int index);
};

}
