#pragma once

#include "Classes/engine.h"

namespace game {

/// Lets the player slide the face of a list row to the left, which uncovers a button. The face is the part of the row that covers the
/// button. The row must forward its touches to this object.
class SwipeRow {
public:
    /// `openX` is the x position of the face while the button is uncovered, `closedX` its position while the button is covered.
    SwipeRow(float openX, float closedX) : m_openX(openX), m_closedX(closedX) {}

    /// Call this for each moved touch. Returns true if the touch swipes the row. The list then does not scroll until `settle` is called.
    bool follow(const Touch* touch, Node* face, ScrollView* list) const;
    /// Call this when the touch has ended or was cancelled. Uncovers or covers the button, depending on the swipe. Returns true if the
    /// button is now uncovered.
    bool settle(const Touch* touch, Node* face, ScrollView* list);
    /// Covers the button again. With `glides`, the face moves there slowly. Pass false for a row that is reused for other contents.
    void close(Node* face, bool glides = true) { rest(face, false, glides); }
    bool isOpen() const { return m_open; }

private:
    void rest(Node* face, bool open, bool glides);

    float m_openX, m_closedX;
    bool m_open = false;
};

}
