#pragma once

#include "Classes/engine.h"

namespace game {

/// Controls the face of a list row, that is, the part that the player slides to the left to uncover a button. The row must forward its
/// touches to this object.
class SwipeRow {
public:
    /// The x positions of the face while the row is open and while it is closed.
    SwipeRow(float openX, float closedX) : m_openX(openX), m_closedX(closedX) {}

    /// To be called for a moved touch. Returns true if the touch moves horizontally; the list then does not scroll until `settle`.
    bool follow(const Touch* touch, Node* face, ScrollView* list) const;
    /// To be called for an ended or cancelled touch. Opens or closes the row, depending on the swipe, and returns true if it is now open.
    bool settle(const Touch* touch, Node* face, ScrollView* list);
    /// Closes the row. Pass `glides` = false for a recycled row, which must not show the movement.
    void close(Node* face, bool glides = true) { rest(face, false, glides); }
    bool isOpen() const { return m_open; }

private:
    void rest(Node* face, bool open, bool glides);

    float m_openX, m_closedX;
    bool m_open = false;
};

}
