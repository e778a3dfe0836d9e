/*
 * Plays the timelines of one layout, one at a time, driven by the scheduler. Starting a timeline
 * applies its first moment at once; each later frame advances the time, applies the tracks, fires
 * the events that are due and handles the end. Code called on the way may start or stop a
 * timeline, so `runs` changes with every start and stop, and the loops compare it to notice that
 * their timeline was replaced.
 */
#include "engine/layout/Timelines.h"

#include <algorithm>

#include "engine/control/Button.h"
#include "engine/layout/TimelineTracks.h"
#include "engine/run/Director.h"
#include "engine/scene/Node.h"

namespace engine {

struct Timelines::State {
    Weak<Node> root;
    std::vector<Timeline> timelines;
    // Points into `timelines`, so that vector must not change after `create`. Null when nothing
    // plays.
    const Timeline* running = nullptr;
    float time = 0;
    std::size_t nextEvent = 0;
    /// True until the first frame after the start. That frame does not advance `time`, since its duration may include loading the layout.
    bool fresh = false;
    unsigned runs = 0;
    std::string name, completed;
    /// Names of started timelines that the layout does not have. The next frame only reports their completion.
    std::vector<std::string> unknown;
    Weak<Object> target;
    Callback::Plain method = nullptr;

    const Timeline* find(const std::string& wanted) const {
        for (const Timeline& timeline : timelines)
            if (timeline.name == wanted) return &timeline;
        return nullptr;
    }

    void apply() const {
        unsigned run = runs;
        // `runs` is compared first, because `running` may be null after a stop.
        for (std::size_t i = 0; runs == run && i < running->tracks.size(); ++i) running->tracks[i].apply(time);
    }

    void start(const Timeline* timeline, float from) {
        running = timeline;
        name = timeline->name;
        time = from;
        // Events up to `from` are not skipped: they fire in the next update.
        nextEvent = 0;
        ++runs;
        apply();
    }

    /// Returns whether the root or an animated node is in the running scene. Otherwise the timelines wait.
    bool isOnStage() const {
        // Nodes that were moved out of the root can keep the timeline going while the root itself
        // is off stage.
        if (root && root->isRunning()) return true;
        if (!running) return false;
        return std::any_of(running->tracks.begin(), running->tracks.end(),
                           [](const TimelineTrack& track) { return track.node && track.node->isRunning(); });
    }

    void fireEvents() {
        unsigned run = runs;
        while (runs == run && nextEvent < running->events.size() && running->events[nextEvent].time <= time) {
            // The index advances before the call, so a handler that restarts the timeline keeps
            // its reset to 0.
            const TimelineEvent& event = running->events[nextEvent++];
            if (!event.sound.empty()) Button::playSound(event.sound);
            Ref<Object> called(event.target.get());
            Ref<Node> sender(root.get());
            if (called && event.method) (called->*event.method)(sender, ControlEventTouchUpInside);
        }
    }

    void complete(const std::string& ended) {
        // Recorded first, so the handler can already ask for the name.
        completed = ended;
        Ref<Object> called(target.get());
        if (called && method) (called->*method)();
    }
};

Timelines::Timelines() : m_state(std::make_unique<State>()) {}
Timelines::~Timelines() = default;

Timelines* Timelines::create(Node* root, std::vector<Timeline> timelines) {
    auto* created = new Timelines;
    created->autorelease();
    // Held weakly, because the root keeps this object alive and a strong reference back would form
    // a cycle.
    created->m_state->root = root;
    created->m_state->timelines = std::move(timelines);
    return created;
}

bool Timelines::hasTimeline(const std::string& name) const { return m_state->find(name) != nullptr; }

void Timelines::runAnimationsForSequenceNamed(const std::string& name) {
    // Keeps this object alive in case applying the tracks releases the root.
    Ref<Timelines> self(this);
    // Needed at every start, since `update` unschedules itself once nothing is left to play.
    Director::getInstance()->getScheduler()->scheduleUpdate(this);
    if (const Timeline* timeline = m_state->find(name)) {
        m_state->fresh = true;
        m_state->start(timeline, 0);
    } else {
        m_state->name = name;
        // A running timeline is not replaced; it only pauses for the frame that reports the
        // unknown name.
        m_state->unknown.push_back(name);
    }
}

void Timelines::runAnimationsForSequenceId(int number) {
    bool exists = number >= 0 && static_cast<std::size_t>(number) < m_state->timelines.size();
    // An index out of range is passed on as text, such as "7", so it normally ends as an unknown
    // name and still completes.
    runAnimationsForSequenceNamed(exists ? m_state->timelines[static_cast<std::size_t>(number)].name : std::to_string(number));
}

void Timelines::runAutoplay() {
    // The first autoplay timeline in the file wins.
    for (const Timeline& timeline : m_state->timelines)
        if (timeline.autoplay) return runAnimationsForSequenceNamed(timeline.name);
}

std::string Timelines::getRunningSequenceName() const { return m_state->name; }
std::string Timelines::getLastCompletedSequenceName() const { return m_state->completed; }

void Timelines::setCompleted(Object* target, Callback::Plain method) {
    m_state->target = target;
    m_state->method = method;
}

// Does not call the completion handler, and also drops unknown names that wait for it.
void Timelines::stop() {
    m_state->running = nullptr;
    m_state->unknown.clear();
    ++m_state->runs;
}

void Timelines::update(float seconds) {
    State& state = *m_state;
    if (!state.isOnStage()) return;
    if (!state.unknown.empty()) {
        std::vector<std::string> names;
        // Swapped out because a handler may start another unknown name, which then waits for the
        // next frame.
        names.swap(state.unknown);
        for (const std::string& name : names) state.complete(name);
        return;
    }
    if (!state.running) {
        Director::getInstance()->getScheduler()->unscheduleUpdate(this);
        return;
    }
    unsigned run = state.runs;
    const Timeline* timeline = state.running;
    if (!state.fresh) state.time += seconds;
    state.fresh = false;
    bool ended = state.time >= timeline->length;
    bool loops = timeline->next == timeline->name;
    // Taken before the time is cut to the length. With length 2 and time 2.5, the last moment is
    // applied at 2 and 0.5 carries over.
    float spare = state.time - timeline->length;
    if (ended) state.time = timeline->length;
    // At the end of a loop this is skipped, because `start` applies the wrapped time in the same
    // frame.
    if (!ended || !loops) state.apply();
    if (state.runs == run) state.fireEvents();
    // If an event started or stopped a timeline, this one does not count as completed.
    if (!ended || state.runs != run) return;

    if (loops) {
        // With length 2 and 2.5 to spare, the loop resumes at 0.5. A length of 0 is handled apart,
        // since `fmod` by zero gives no number.
        state.start(timeline, timeline->length > 0 ? std::fmod(spare, timeline->length) : 0);
        return;
    }
    const Timeline* next = timeline->next.empty() ? nullptr : state.find(timeline->next);
    state.running = nullptr;
    // The next timeline starts before the handler runs, so a timeline that the handler starts
    // replaces it and not the reverse.
    if (next) state.start(next, spare);
    state.complete(timeline->name);
}

}
