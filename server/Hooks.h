#pragma once

#include <vector>

class DseInit;

namespace server {

class Session;
struct PlayerState;
struct Realm;

/// A moment at which features have something to do. Each enters its function from its own file, in no particular order:
///     const OnTick marching(moveMarches);
template <class Moment, class... Arguments>
struct Hook {
    using Function = void (*)(Arguments...);
    explicit Hook(Function function) { functions().push_back(function); }
    static void run(Arguments... arguments) {
        for (const Function function : functions()) function(arguments...);
    }

private:
    static std::vector<Function>& functions() {
        static std::vector<Function> entered;
        return entered;
    }
};

/// A fresh realm, before its first player.
using OnNewRealm = Hook<struct NewRealm, Realm&>;
/// What every player starts with, the sample player too.
using OnNewPlayer = Hook<struct NewPlayer, PlayerState&, Realm&>;
/// What the sample player has besides, so that he can reach the feature.
using OnSamplePlayer = Hook<struct SamplePlayer, PlayerState&, Realm&>;
/// Adds to the log-in state, after PlayerState::fillInit.
using OnLogIn = Hook<struct LogIn, Session&, DseInit&>;
/// The client's model is whole: the time for first pushes.
using OnReady = Hook<struct Ready, Session&>;
/// Ends what is due by the clock. Runs each second and before each request, so also first thing after days of absence.
using OnTick = Hook<struct Tick, Session&>;
/// Daily work. Runs for every day since the player's last one, whether he was there or not: `worldTime` is the day's last second, and
/// the jobs that were due by then have ended.
using OnDayEnd = Hook<struct DayEnd, Session&>;
/// After each tick, request and command: for those who watch what other features do.
using OnChange = Hook<struct Change, Session&>;
/// Adds to the sum of the effect with this id.
using OnEffect = Hook<struct EffectSum, const PlayerState&, int, double&>;

}
