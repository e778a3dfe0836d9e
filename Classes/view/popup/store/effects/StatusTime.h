#pragma once

namespace game {

/// The remaining time of one kind of timed effect, in seconds.
struct StatusTime {
    /// Reads the clock of the world map.
    static StatusTime of(int kindKey);
    bool isRunning() const { return remaining > 0; }

    int remaining = 0, endTime = 0;
    float share = 0;  // remaining part of the whole duration, from 0 to 1
};

}
