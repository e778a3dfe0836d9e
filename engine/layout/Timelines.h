#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/action/Callback.h"
#include "engine/base/Object.h"

namespace engine {

class Node;
struct Timeline;

/// The named timelines of one loaded layout. They go on driving their nodes after the game has moved these elsewhere,
/// and live as long as the layout's root.
class Timelines : public Object {
public:
    Timelines();
    ~Timelines() override;

    bool hasTimeline(const std::string& name) const;
    /// Starts at once, but never ends inside this call. An unknown name only completes.
    void runAnimationsForSequenceNamed(const std::string& name);
    /// By its number in the file.
    void runAnimationsForSequenceId(int number);
    /// The running one, or the last that ran.
    std::string getRunningSequenceName() const;
    std::string getLastCompletedSequenceName() const;
    /// Stays until it is replaced; null takes it away. Keeps nothing alive. A looping timeline reports no end.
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
