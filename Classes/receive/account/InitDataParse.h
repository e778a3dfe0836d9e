#pragma once

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

class DseInit;

namespace game {

/// Applies the player's state from the server in 49 steps, one per frame, so that no frame stalls; see InitStepEntry.
class InitDataParse : public Object {
public:
    /// Converts the server's message to the dictionary that the steps read.
    static Dictionary* makeDictionary(const DseInit& state);

    /// Requests the state. If the player is already in the game, this blocks input until the new state is applied, because that state would
    /// undo what the player does meanwhile.
    static void ask();
    /// Starts to apply the state. If an earlier state is still being applied, the new one replaces it.
    void parseData(const DseInit& state);
    /// Runs the next step of applying the state.
    void update(float seconds) override;
    static void stop();
    /// Returns whether a state is being applied.
    static bool isRunning();
    /// Returns whether a state has been requested and not been applied completely. It may still contain a job that ends on the client
    /// meanwhile. So no job may end on the client until then, or it would end twice.
    static bool isExpected();

private:
    int m_step = 0;
    Ref<Dictionary> m_state;
    Outcome m_wait;
};

}
