#include "engine/run/Scheduler.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace engine {

namespace {

/// Timer of a target and a method. Without a method, it calls the target's `update` each frame.
struct Timer {
    Weak<Object> target;
    const Object* key = nullptr;
    TimerMethod method = nullptr;
    int priority = 0;
    double interval = 0;
    double wait = 0;  // seconds from the last call to the next
    double elapsed = 0;
    unsigned callsLeft = 0;
    bool endless = false;
    bool paused = false;
    bool ofNode = false;
    bool gone = false;
    unsigned startedIn = 0;  // tick in which the timer was started; it does not run in that one
    unsigned starts = 0;     // number of starts; a change during a call shows that the call has restarted the timer
};

// Tolerance for rounding errors, so that 48 steps of 1/48 s count as one second.
constexpr double tolerance = 1e-6;

}

struct Scheduler::State {
    std::unordered_map<const Object*, std::vector<Timer*>> byTarget;
    std::vector<std::unique_ptr<Timer>> timers;   // in the order of their start
    std::vector<std::unique_ptr<Timer>> updates;  // by priority, then in the order of their start
    std::vector<std::unique_ptr<Timer>> newUpdates;
    unsigned tick = 1;
    bool ticking = false;
    bool hasGone = false;

    /// Returns the timers of a target, or null if it has none. Timers of a destroyed object that had the same address are removed.
    std::vector<Timer*>* timersOf(const Object* target) {
        auto found = byTarget.find(target);
        if (found == byTarget.end()) return nullptr;
        if (found->second.front()->target.get() == target) return &found->second;
        for (Timer* timer : found->second) timer->gone = true;
        hasGone = true;
        byTarget.erase(found);
        return nullptr;
    }

    Timer* find(const Object* target, TimerMethod method) {
        std::vector<Timer*>* timers = timersOf(target);
        if (!timers) return nullptr;
        for (Timer* timer : *timers)
            if (timer->method == method) return timer;
        return nullptr;
    }

    template <class Which>
    void remove(const Object* target, Which which) {
        std::vector<Timer*>* timers = timersOf(target);
        if (!timers) return;
        auto kept = std::remove_if(timers->begin(), timers->end(), [&](Timer* timer) {
            if (!which(timer)) return false;
            timer->gone = true;
            return true;
        });
        hasGone = true;
        timers->erase(kept, timers->end());
        if (timers->empty()) byTarget.erase(target);
    }

    void insertUpdate(std::unique_ptr<Timer> update) {
        auto place = std::upper_bound(updates.begin(), updates.end(), update->priority,
                                      [](int priority, const std::unique_ptr<Timer>& other) { return priority < other->priority; });
        updates.insert(place, std::move(update));
    }

    void call(Timer& timer, double seconds);
    void sweep();
};

Scheduler::Scheduler() : m_state(new State) {}
Scheduler::~Scheduler() = default;

void Scheduler::scheduleTimer(Object* target, TimerMethod method, float interval, unsigned repeat, float delay, bool paused) {
    start(target, method, interval, repeat, delay, paused, false);
}

void Scheduler::start(Object* target, TimerMethod method, float interval, unsigned repeat, float delay, bool paused, bool ofNode) {
    if (!target || !method) return;
    Timer* timer = m_state->find(target, method);
    if (!timer) {
        m_state->timers.push_back(std::make_unique<Timer>());
        timer = m_state->timers.back().get();
        timer->target = target;
        timer->key = target;
        timer->method = method;
        m_state->byTarget[target].push_back(timer);
    }
    timer->interval = interval > 0 ? interval : 0;
    timer->wait = delay > 0 ? delay : timer->interval;
    timer->elapsed = 0;
    timer->endless = repeat == forever;
    timer->callsLeft = repeat + 1;
    timer->paused = paused;
    timer->ofNode = ofNode;
    timer->startedIn = m_state->ticking ? m_state->tick : 0;
    ++timer->starts;
}

void Scheduler::unscheduleTimer(Object* target, TimerMethod method) {
    if (method) m_state->remove(target, [&](Timer* timer) { return timer->method == method; });
}

bool Scheduler::isTimerScheduled(const Object* target, TimerMethod method) const { return method && m_state->find(target, method); }

void Scheduler::scheduleUpdate(Object* target, int priority, bool paused) { startUpdate(target, priority, paused, false); }

void Scheduler::startUpdate(Object* target, int priority, bool paused, bool ofNode) {
    if (!target) return;
    if (Timer* present = m_state->find(target, nullptr)) {
        if (present->priority == priority) {
            present->paused = paused;
            present->ofNode = ofNode;
            return;
        }
        unscheduleUpdate(target);
    }
    auto update = std::make_unique<Timer>();
    update->target = target;
    update->key = target;
    update->priority = priority;
    update->endless = true;
    update->paused = paused;
    update->ofNode = ofNode;
    m_state->byTarget[target].push_back(update.get());
    if (m_state->ticking)
        m_state->newUpdates.push_back(std::move(update));
    else
        m_state->insertUpdate(std::move(update));
}

void Scheduler::unscheduleUpdate(Object* target) {
    m_state->remove(target, [](Timer* timer) { return !timer->method; });
}

void Scheduler::unscheduleAllForTarget(Object* target) {
    m_state->remove(target, [](Timer*) { return true; });
}

void Scheduler::unscheduleNodeTimers(Object* node) {
    m_state->remove(node, [](Timer* timer) { return timer->ofNode; });
}

void Scheduler::unscheduleAll() {
    for (auto& entry : m_state->byTarget)
        for (Timer* timer : entry.second) timer->gone = true;
    m_state->byTarget.clear();
    m_state->hasGone = true;
    if (!m_state->ticking) m_state->sweep();
}

void Scheduler::pauseTarget(Object* target) {
    if (auto* timers = m_state->timersOf(target))
        for (Timer* timer : *timers) timer->paused = true;
}

void Scheduler::resumeTarget(Object* target) {
    if (auto* timers = m_state->timersOf(target))
        for (Timer* timer : *timers) timer->paused = false;
}

void Scheduler::pauseNodeTimers(Object* node) {
    if (auto* timers = m_state->timersOf(node))
        for (Timer* timer : *timers) timer->paused |= timer->ofNode;
}

void Scheduler::resumeNodeTimers(Object* node) {
    if (auto* timers = m_state->timersOf(node))
        for (Timer* timer : *timers) timer->paused &= !timer->ofNode;
}

bool Scheduler::isTargetPaused(const Object* target) const {
    auto* timers = m_state->timersOf(target);
    return timers && std::all_of(timers->begin(), timers->end(), [](Timer* timer) { return timer->paused; });
}

void Scheduler::tick(float seconds) {
    double step = static_cast<double>(seconds) * m_timeScale;
    State& state = *m_state;
    if (state.ticking) return;  // a timer's method has started a nested frame, in which no timers run
    Ref<Scheduler> self = this;
    state.ticking = true;
    ++state.tick;
    for (std::size_t i = 0; i < state.updates.size(); ++i) {
        Timer& update = *state.updates[i];
        if (update.gone || update.paused) continue;
        Ref<Object> target = update.target.get();
        if (target)
            target->update(static_cast<float>(step));
        else
            state.hasGone = true;
    }
    // Timers that start during the loop are added behind `count` and do not run yet.
    for (std::size_t i = 0, count = state.timers.size(); i < count; ++i) {
        Timer& timer = *state.timers[i];
        if (!timer.gone && !timer.paused && timer.startedIn != state.tick) state.call(timer, step);
    }
    state.ticking = false;
    state.sweep();
}

/// Advances a timer, and calls its method if that is due.
void Scheduler::State::call(Timer& timer, double seconds) {
    timer.elapsed += seconds;
    if (timer.elapsed + tolerance < timer.wait) return;
    Ref<Object> target = timer.target.get();
    if (!target) {
        hasGone = true;
        return;
    }
    auto elapsed = static_cast<float>(timer.elapsed);
    timer.elapsed = 0;
    timer.wait = timer.interval;
    bool last = !timer.endless && --timer.callsLeft == 0;
    unsigned starts = timer.starts;
    (target.get()->*timer.method)(elapsed);
    if (last && !timer.gone && timer.starts == starts) remove(target, [&](Timer* other) { return other == &timer; });
}

/// Adds the updates that were scheduled during the tick. Removes timers that have ended or whose targets were destroyed.
void Scheduler::State::sweep() {
    for (auto& update : newUpdates) insertUpdate(std::move(update));
    newUpdates.clear();
    if (!hasGone) return;
    hasGone = false;
    auto isOver = [&](const std::unique_ptr<Timer>& timer) {
        if (!timer->gone && !timer->target) {
            auto entry = byTarget.find(timer->key);
            for (Timer* other : entry->second) other->gone = true;
            byTarget.erase(entry);
        }
        return timer->gone;
    };
    timers.erase(std::remove_if(timers.begin(), timers.end(), isOver), timers.end());
    updates.erase(std::remove_if(updates.begin(), updates.end(), isOver), updates.end());
}

}
