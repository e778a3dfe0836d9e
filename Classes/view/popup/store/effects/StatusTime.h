#pragma once

namespace game {

/// The remaining time of one kind of timed effect, in seconds.
struct StatusTime {
    /// Returns the time for this kind of effect. All values are 0 if its time is unknown.
    static StatusTime of(int kindKey);
    bool isRunning() const { return remaining > 0; }

    int remaining = 0, endTime = 0;
    float share = 0;  // remaining part of the whole duration, from 0 to 1
};

}
