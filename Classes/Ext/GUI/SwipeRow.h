#pragma once

#include "Classes/engine.h"

namespace game {

/// The face of a list's row, which a finger slides to the left to uncover a button. The row hands its touches on to it.
class SwipeRow {
public:
    /// Where the face rests when the row is open, and when it is closed.
    SwipeRow(float openX, float closedX) : m_openX(openX), m_closedX(closedX) {}

    /// For a moved touch. True when the finger goes sideways; the list then stands still until `settle`.
    bool follow(const Touch* touch, Node* face, ScrollView* list) const;
    /// For an ended or cancelled touch: the face glides to the side that the finger meant. True when the row is open now.
    bool settle(const Touch* touch, Node* face, ScrollView* list);
    /// A recycled row closes without gliding.
    void close(Node* face, bool glides = true) { rest(face, false, glides); }
    bool isOpen() const { return m_open; }

private:
    void rest(Node* face, bool open, bool glides);

    float m_openX, m_closedX;
    bool m_open = false;
};

}
