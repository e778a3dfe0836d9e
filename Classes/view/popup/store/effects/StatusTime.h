#pragma once

namespace game {

/// How far the effect of a kind of item has run.
struct StatusTime {
    /// By the world map's clock.
    static StatusTime of(int kindKey);
    bool isRunning() const { return remaining > 0; }

    int remaining = 0, endTime = 0;
    float share = 0;  // that is left
};

}
