#pragma once

#include <memory>

#include "engine/base/Object.h"

namespace engine {

/// A timer's method; two are equal when target and function are.
using TimerMethod = void (Object::*)(float seconds);

/// Runs timers and per-frame updates of nodes and plain objects, once a frame, before drawing.
///
/// Targets are not kept alive, except while they are called; an object that dies withdraws itself.
class Scheduler : public Object {
public:
    static constexpr unsigned forever = ~0u;

    Scheduler();
    ~Scheduler() override;

    /// Calls every `interval` seconds (0: each frame), the first time after one interval, or after `delay` alone
    /// when one is given; `repeat` n means n + 1 calls. The same pair again replaces interval, repeat and delay
    /// and counts anew. At most one call a frame, with the time since the last call.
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

    /// Calls `target->update` each frame, lower priority first; asking twice keeps one.
    void scheduleUpdate(Object* target, int priority = 0, bool paused = false);
    void unscheduleUpdate(Object* target);
    /// Timers and update of this target.
    void unscheduleAllForTarget(Object* target);
    void unscheduleAll();

    void pauseTarget(Object* target);
    void resumeTarget(Object* target);
    bool isTargetPaused(const Object* target) const;

    /// One frame. Changes made by the called methods are allowed.
    void tick(float seconds);
    void setTimeScale(float scale) { m_timeScale = scale; }

private:
    // Timers that a node started itself, `ofNode`, stand still while it is off stage and end with its clean-up.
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
