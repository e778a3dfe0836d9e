#pragma once

#include "Classes/engine.h"

namespace game {

/// Announces the war for the throne 15, 10, 5 and 1 minutes before it begins.
class TimerController : public Object {
public:
    static TimerController* getInstance();
    static void purgeData();
    ~TimerController() override;

    void onEnterFrame(float seconds);
    void checkWarTime();
    /// Announces that the war for the throne has begun if `state` is 3.
    void showSystemNotice(int state);

private:
    TimerController();
    /// Seconds until the war, at the last check; −1 if no war is announced.
    int m_secondsLeft = -1;
};

}
