#pragma once

#include <memory>

#include "engine/base/Object.h"

namespace engine {

/// Method of a timer. Target and method together identify the timer.
using TimerMethod = void (Object::*)(float seconds);

/// Runs timers and per-frame updates of nodes and plain objects, once a frame, before drawing.
///
/// Targets are not kept alive, except while they are called. A destroyed target loses its timers.
class Scheduler : public Object {
public:
    static constexpr unsigned forever = ~0u;

    Scheduler();
    ~Scheduler() override;

    /// Calls `method` every `interval` seconds, or each frame if that is 0. The first call comes after `delay` seconds, or after one
    /// interval if `delay` is 0. `repeat` is the number of calls after the first one. There is at most one call per frame, which receives
    /// the time since the last call. Scheduling the same target and method again replaces these values and restarts the count.
    template <class T>
    void schedule(T* target, void (T::*method)(float), float interval, unsigned repeat = forever, float delay = 0, bool paused = false) {
        scheduleTimer(target, static_cast<TimerMethod>(method), interval, repeat, delay, paused);
    }
    void scheduleTimer(Object* target, TimerMethod method, float interval, unsigned repeat, float delay, bool paused);
    template <class T>
    void unschedule(T* target, void (T::*method)(float)) {
        unscheduleTimer(target, static_cast<TimerMethod>(method));
    }
    void unscheduleTimer(Object* target, TimerMethod method);
    template <class T>
    bool isScheduled(T* target, void (T::*method)(float)) const {
        return isTimerScheduled(target, static_cast<TimerMethod>(method));
    }
    bool isTimerScheduled(const Object* target, TimerMethod method) const;

    /// Calls `target->update` each frame, in ascending order of priority. A target has at most one update.
    void scheduleUpdate(Object* target, int priority = 0, bool paused = false);
    void unscheduleUpdate(Object* target);
    /// Removes all timers and the update of this target.
    void unscheduleAllForTarget(Object* target);
    void unscheduleAll();

    void pauseTarget(Object* target);
    void resumeTarget(Object* target);
    bool isTargetPaused(const Object* target) const;

    /// Runs one frame. The called methods may add and remove timers.
    void tick(float seconds);
    void setTimeScale(float scale) { m_timeScale = scale; }

private:
    // Timers that were started through a node (`ofNode`) pause while the node is not in the running scene, and end when the node is cleaned
    // up.
    friend class Node;
    void pauseNodeTimers(Object* node);
    void resumeNodeTimers(Object* node);
    void unscheduleNodeTimers(Object* node);
    void start(Object* target, TimerMethod method, float interval, unsigned repeat, float delay, bool paused, bool ofNode);
    void startUpdate(Object* target, int priority, bool paused, bool ofNode);
    struct State;
    std::unique_ptr<State> m_state;
    float m_timeScale = 1;
};

}
