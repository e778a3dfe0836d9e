#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// How far a finger may wander, along each axis, before its tap becomes a drag.
constexpr float steadyFinger = 30;

bool isTap(const Touch* touch, float tolerance = steadyFinger);
/// The touch lies on a part of the node that can be seen: it is not hidden, nor cut off by a list around it.
bool isTouchOnShown(const Node* node, const Touch* touch);

/// Lets any node with a size answer taps. A finger that moves on drags the list around it instead.
class TapArea : public Node, public TouchDelegate {
public:
    /// Lives as a child of the node, so the action must not keep that node or its view alive. In a dialog the priority is 1: the
    /// dimmed layer around it takes what comes later.
    static TapArea* addTo(Node* node, std::function<void()> action, float tolerance = steadyFinger, int priority = 2, bool swallows = true);
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    std::function<void()> m_action;
    float m_tolerance = steadyFinger;
    int m_priority = 0;
    bool m_swallows = true;
};

}
