#pragma once

#include "Classes/engine.h"

namespace game {

/// Announces the war for the throne: a quarter of an hour, ten, five and one minute before it begins.
class TimerController : public Object {
public:
    static TimerController* getInstance();
    static void purgeData();
    ~TimerController() override;

    void onEnterFrame(float seconds);
    void checkWarTime();
    /// The war's new state.
    void showSystemNotice(int state);

private:
    TimerController();
    /// Seconds to the war when last looked; −1 for no war in sight.
    int m_secondsLeft = -1;
};

}
