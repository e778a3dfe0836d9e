#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Horizontal strip of cells of equal width. Each swipe, however long, moves the strip by exactly one cell.
class ScrollTableViewVek : public Node, public TouchDelegate {
public:
    static ScrollTableViewVek* create(Size size, float cellLength, int count);
    bool init(Size size, float cellLength, int count);
    void onEnter() override;
    void onExit() override;

    /// Returns the node that contains all cells. It moves when the player swipes.
    Node* getContainer() const { return m_container; }
    void setTouchEnabled(bool enabled) { m_isTouchEnabled = enabled; }
    /// Sets a function that runs when the strip begins to glide to another cell.
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }
    int getCurrent() const { return m_current; }
    /// Shows the cell with this index, without an animation. If the index is out of range, shows the first or last cell.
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
    /// Returns the container's x position at which the cell with this index is in view.
    float placeFor(int index) const { return -m_cellLength * static_cast<float>(within(index)); }

    CCSafeObject<Node> m_container;
    std::function<void()> m_callback;
    float m_cellLength = 0;
    float m_grip = 0;  // the container's x position when the touch began
    int m_count = 0, m_current = 0;
    bool m_isTouchEnabled = true;
};

}
