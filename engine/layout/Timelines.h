#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/action/Callback.h"
#include "engine/base/Object.h"

namespace engine {

class Node;
struct Timeline;

/// Named timelines of one loaded layout, whose root node keeps them alive. A timeline still animates its nodes after the game has moved
/// them to other parents.
class Timelines : public Object {
public:
    Timelines();
    ~Timelines() override;

    bool hasTimeline(const std::string& name) const;
    /// Starts a timeline, which replaces the running one. For an unknown name, only the completion handler will run.
    void runAnimationsForSequenceNamed(const std::string& name);
    /// Starts a timeline by its index in the file, from 0.
    void runAnimationsForSequenceId(int number);
    /// Returns the name of the timeline that was started last, even if it has ended.
    std::string getRunningSequenceName() const;
    std::string getLastCompletedSequenceName() const;
    /// Sets the handler that is called when a timeline ends. A looping timeline never ends. The handler's target is not kept alive.
    template <class T>
    void setAnimationCompletedCallback(T* target, void (T::*method)()) {
        setCompleted(target, static_cast<Callback::Plain>(method));
    }
    void clearAnimationCompletedCallback() { setCompleted(nullptr, nullptr); }
    void stop();
    void update(float seconds) override;

private:
    friend class LayoutBuilder;
    static Timelines* create(Node* root, std::vector<Timeline> timelines);
    void runAutoplay();
    void setCompleted(Object* target, Callback::Plain method);
    struct State;
    std::unique_ptr<State> m_state;
};

}
