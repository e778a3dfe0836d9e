/*
 * Compares the time left until the war for the throne with the time left at the previous check and
 * shows a system notice when a threshold was crossed in between. The constructor schedules the
 * tick, which leads through `checkWarTime` to `announce`. The only state is `m_secondsLeft`, so
 * each check depends on the one before it.
 */
#include "Classes/controller/TimerController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/InitSteps.h"

namespace game {

namespace {
constexpr int throneWar = 0, announced = 2, begun = 3;
// 59 instead of 60 selects the text in seconds: `noticeOf(59)` reports 59 seconds, while
// `noticeOf(300)` reports 300 / 60 = 5 minutes.
constexpr int noticeTimes[] = {900, 600, 300, 59};

TimerController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&TimerController::purgeData);
// Creating the instance is enough to start the checks, because its constructor schedules them.
const InitStepEntry s_start(44, [](Dictionary*) { TimerController::getInstance(); });

void announce(const std::string& text) {
    constexpr int systemNotice = 1, shownSeconds = 59;
    CCCommonUtils::flySystemUpdateHint(world()->getTime() + shownSeconds, true, text, systemNotice, "");
}

std::string noticeOf(int seconds) {
    return seconds < 60 ? lang(texts::throneWarInSeconds, std::to_string(seconds))
                        : lang(texts::throneWarInMinutes, std::to_string(seconds / 60));
}
}

TimerController* TimerController::getInstance() {
    if (!s_instance) s_instance = new TimerController;
    return s_instance;
}

void TimerController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

TimerController::TimerController() { scheduler()->schedule(this, &TimerController::onEnterFrame, 1); }

TimerController::~TimerController() { scheduler()->unscheduleAllForTarget(this); }

void TimerController::onEnterFrame(float) { checkWarTime(); }

void TimerController::checkWarTime() {
    const auto war = world()->activities.find(throneWar);
    const bool isNear = war != world()->activities.end() && war->second.state == announced;
    // With −1 as the earlier value no threshold counts as crossed, so the first check after the
    // war is announced stays silent. A step from 910 to 590 seconds crosses 900 and 600 and shows
    // both notices.
    const int before = std::exchange(m_secondsLeft, isNear ? static_cast<int>(war->second.start - world()->getTime()) : -1);
    // Compare with the last check, so that a late tick neither skips an announcement nor repeats one.
    for (int time : noticeTimes)
        if (before > time && m_secondsLeft <= time && m_secondsLeft > 0) announce(noticeOf(time));
}

void TimerController::showSystemNotice(int state) {
    if (state == begun) announce(lang(texts::throneWarHasBegun));
}

}
