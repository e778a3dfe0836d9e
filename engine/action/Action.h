#pragma once

#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

/// Base class of everything that `Node::runAction` can run. A finished action can run again.
class Action : public Object {
public:
    static constexpr int noTag = -1;
    /// Returns the duration in seconds: 0 for an instant action, infinity for an endless one.
    virtual float getDuration() const { return 0; }
    /// Starts the action on this node, from the beginning.
    virtual void start(Node* target);
    virtual void stop();
    /// Advances the action by this time. Returns the part of the time that was left when the action ended, or a negative number if the
    /// action has not ended.
    virtual float step(float seconds) = 0;
    /// Returns a copy of the action that has not been started. The frame's pool owns the copy.
    virtual Action* clone() const = 0;

    Node* getTarget() const { return m_target; }
    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }

protected:
    /// Returns the number of starts and stops so far. If the number changes while other code is called, that code has stopped or restarted
    /// this action.
    unsigned getRun() const { return m_run; }
    friend class ActionManager;
    Node* m_target = nullptr;

private:
    unsigned m_run = 0;
    int m_tag = noTag;
};

/// Action with a duration; its progress goes from 0 to 1. With a duration of 0, the first step applies the end state.
class IntervalAction : public Action {
public:
    float getDuration() const override { return m_duration; }
    void setDuration(float seconds) { m_duration = seconds; }
    void start(Node* target) override;
    float step(float seconds) override;
    /// Applies the state at this progress, from 0 to 1. Easings may pass values outside that range.
    virtual void progress(float share) = 0;

protected:
    explicit IntervalAction(float duration) : m_duration(duration) {}
    float m_duration;
    float m_elapsed = 0;
};

/// Runs the actions of all nodes, once per frame. Actions pause while their node is not in the running scene, and end if the node is
/// removed with clean-up.
///
/// The first frame of an action does not advance its time: the time since the previous frame may include creating the view. Running actions
/// keep their node alive. Paused actions do not, so that a node that never enters the scene can still be destroyed.
class ActionManager {
public:
    ActionManager();
    ~ActionManager();
    /// Starts the action on the node. An action that is already running starts again from the beginning.
    void addAction(Action* action, Node* target, bool paused);
    void removeAllActions();
    void removeAllActionsFromTarget(Node* target);
    void removeAction(const Action* action);
    /// Removes every action with this tag from the node.
    void removeActionByTag(int tag, const Node* target);
    Action* getActionByTag(int tag, const Node* target) const;
    unsigned numberOfRunningActionsInTarget(const Node* target) const;
    void pauseTarget(const Node* target);
    void resumeTarget(Node* target);
    void tick(float seconds);

private:
    struct State;
    std::unique_ptr<State> m_state;
};

}
