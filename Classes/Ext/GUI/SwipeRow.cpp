/*
 * Moves the face of a row with a sideways touch, and lets it glide to its open or closed place
 * afterwards. `follow` stops the list from scrolling and only `settle` lets it scroll again, so
 * each followed touch must end there.
 */
#include "Classes/Ext/GUI/SwipeRow.h"

namespace game {

namespace {
constexpr float mostDrift = 20;
constexpr int opensBeyond = -40, staysOpenBeyond = -114;
constexpr float glideSeconds = 0.4f;
}

bool SwipeRow::follow(const Touch* touch, Node* face, ScrollView* list) const {
    const Point way = touch->getLocation() - touch->getStartLocation();
    if (list->isTouchMoved() || std::abs(way.y) >= std::abs(way.x)) return false;
    list->setTouchEnabled(false);
    // A touch that has drifted farther up or down still counts as a swipe, but the face stays
    // where it is.
    if (std::abs(way.y) <= mostDrift) {
        face->stopAllActions();
        face->setPositionX(std::clamp((m_open ? m_openX : 0) + way.x, m_openX, 0.0f));
    }
    return true;
}

bool SwipeRow::settle(const Touch* touch, Node* face, ScrollView* list) {
    list->setTouchEnabled(true);
    const bool wentRight = static_cast<int>(touch->getLocation().x - touch->getStartLocation().x) > 0;
    // The limit depends on the direction of the whole touch. A face at -80 opens after a swipe to
    // the left (-80 < -40), but closes after one to the right (-80 is not below -114).
    rest(face, static_cast<int>(face->getPositionX()) < (wentRight ? staysOpenBeyond : opensBeyond), true);
    return m_open;
}

void SwipeRow::rest(Node* face, bool open, bool glides) {
    m_open = open;
    const Point place(open ? m_openX : m_closedX, face->getPositionY());
    face->stopAllActions();
    if (glides)
        face->runAction(EaseBackOut::create(MoveTo::create(glideSeconds, place)));
    else
        face->setPosition(place);
}

}
