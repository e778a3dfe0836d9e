#pragma once

#include <chrono>
#include <thread>

#include "tests/support/Stage.h"

/// A stage on which the link's own threads have time to work.
class LinkStage : public engine::Stage {
protected:
    /// Waits for them; the game's clock hardly moves meanwhile.
    bool eventually(const std::function<bool()>& condition) {
        for (int i = 0; i < 5000; ++i) {
            if (condition()) return true;
            frames(1, 0.0001f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
};
