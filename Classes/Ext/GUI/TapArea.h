#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// The distance in points that a touch may move along each axis and still count as a tap for `isTap`. Lists scroll after a shorter
/// distance.
constexpr float steadyFinger = 30;

bool isTap(const Touch* touch, float tolerance = steadyFinger);
/// Returns true if the touch is on the node, even if other nodes cover it. Hidden nodes, and parts that are cut off by a list around the
/// node, do not count.
bool isTouchOnShown(const Node* node, const Touch* touch);

/// Makes any node with a size react to taps. A touch that moves farther than `tolerance`, or scrolls a list around the node, is no tap.
class TapArea : public Node, public TouchDelegate {
public:
    /// Adds a touch area as a child of `node`. `action` runs after each tap. It must not hold a strong reference to the node or its view.
    /// In a dialog, pass priority 1, because the dialog's dimmed layer swallows the touches before they reach higher priority numbers.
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
