#pragma once

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

class DseInit;

namespace game {

/// Applies the player's state from the server in 49 steps, one a frame, so that no frame stalls; see EnterInitStep.
class InitDataParse : public Object {
public:
    /// The state as the steps read it.
    static Dictionary* makeDictionary(const DseInit& state);

    /// Asks for the state. While the player is in the game the window waits until it is applied: it would undo what he begins
    /// meanwhile.
    static void ask();
    /// Takes the place of a run that has not ended.
    void parseData(const DseInit& state);
    /// The next step.
    void update(float seconds) override;
    static void stop();
    static bool isRunning();

private:
    int m_step = 0;
    Ref<Dictionary> m_state;
    Outcome m_wait;
};

}
