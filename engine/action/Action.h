#pragma once

#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

/// Something that changes a node over time. A finished action can be run again.
class Action : public Object {
public:
    static constexpr int noTag = -1;
    /// Length in seconds; 0 for instant actions, endless for those that repeat for ever.
    virtual float getDuration() const { return 0; }
    /// Starts (again) on this node.
    virtual void start(Node* target);
    virtual void stop();
    /// Moves on and returns the time that was left over, negative while the action still runs.
    virtual float step(float seconds) = 0;
    /// A fresh copy that has not been started; the frame's pool owns it.
    virtual Action* clone() const = 0;

    Node* getTarget() const { return m_target; }
    void setTag(int tag) { m_tag = tag; }
    int getTag() const { return m_tag; }

protected:
    /// Counts starts and stops: what an action calls may stop it or start it anew, which its caller sees here.
    unsigned getRun() const { return m_run; }
    friend class ActionManager;
    Node* m_target = nullptr;

private:
    unsigned m_run = 0;
    int m_tag = noTag;
};

/// An action with a length, driven from 0 to 1. A length of 0 still sets the end state.
class IntervalAction : public Action {
public:
    float getDuration() const override { return m_duration; }
    void setDuration(float seconds) { m_duration = seconds; }
    void start(Node* target) override;
    float step(float seconds) override;
    /// Sets the state at this share of the way; easings may pass 0 and 1.
    virtual void progress(float share) = 0;

protected:
    explicit IntervalAction(float duration) : m_duration(duration) {}
    float m_duration;
    float m_elapsed = 0;
};

/// Steps the running actions of all nodes once a frame. Nodes off stage wait.
///
/// An action's first frame only shows its beginning, since the frame that built a view may have been a long one.
/// A node is kept alive by its actions only while these are stepped: one that never comes on stage can still die.
class ActionManager {
public:
    ActionManager();
    ~ActionManager();
    /// An action that is running already leaves its place and starts anew.
    void addAction(Action* action, Node* target, bool paused);
    void removeAllActions();
    void removeAllActionsFromTarget(Node* target);
    void removeAction(const Action* action);
    /// Every action of this tag on the node.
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
