#pragma once

#include <vector>

class DseInit;

namespace server {

class Session;
struct PlayerState;
struct Realm;

/// An event to which features can react. Each feature registers a function in its own file. The functions run in no particular order:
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

/// Sets up a new realm, before its first player is added.
using OnNewRealm = Hook<struct NewRealm, Realm&>;
/// Adds what every new player starts with. Also runs for the sample player.
using OnNewPlayer = Hook<struct NewPlayer, PlayerState&, Realm&>;
/// Adds what only the sample player has, so that he can use the feature at once.
using OnSamplePlayer = Hook<struct SamplePlayer, PlayerState&, Realm&>;
/// Adds a feature's data to the log-in state that the client receives. Runs after `PlayerState::fillInit` has filled in the rest.
using OnLogIn = Hook<struct LogIn, Session&, DseInit&>;
/// Runs when the client has loaded its log-in state and can receive its first pushes.
using OnReady = Hook<struct Ready, Session&>;
/// Ends whatever is due, such as marches. Runs each second and before each request, but not while the client is loading its state or the
/// player is away, maybe for days.
using OnTick = Hook<struct Tick, Session&>;
/// Runs at the end of each day, and later for each day on which the player was away. `worldTime` is then the day's last second, and the
/// building jobs that were due by then have ended.
using OnDayEnd = Hook<struct DayEnd, Session&>;
/// Runs after each tick, request and command, for features that react to changes made by other features.
using OnChange = Hook<struct Change, Session&>;
/// Sums up an effect, such as the bonus on building speed. Each feature that contributes adds its part to the `double`. The `int` is the
/// effect's id.
using OnEffect = Hook<struct EffectSum, const PlayerState&, int, double&>;

}
