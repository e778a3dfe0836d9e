#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// A strip of equally long cells that a swipe, however long, moves on by exactly one.
class ScrollTableViewVek : public Node, public TouchDelegate {
public:
    static ScrollTableViewVek* create(Size size, float cellLength, int count);
    bool init(Size size, float cellLength, int count);
    void onEnter() override;
    void onExit() override;

    /// Holds the cells, and moves.
    Node* getContainer() const { return m_container; }
    void setTouchEnabled(bool enabled) { m_isTouchEnabled = enabled; }
    /// Runs when the strip sets out for another cell.
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }
    int getCurrent() const { return m_current; }
    /// The nearest cell for a number that there is not.
    void jumpTo(int index);
    void glideTo(int index);
    void moveOneCell(bool backwards) { glideTo(m_current + (backwards ? -1 : 1)); }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    using Node::init;
    int within(int index) const;
    /// The container's place when this cell is the current one.
    float placeFor(int index) const { return -m_cellLength * static_cast<float>(within(index)); }

    CCSafeObject<Node> m_container;
    std::function<void()> m_callback;
    float m_cellLength = 0;
    float m_grip = 0;  // the container's place when the finger came
    int m_count = 0, m_current = 0;
    bool m_isTouchEnabled = true;
};

}
