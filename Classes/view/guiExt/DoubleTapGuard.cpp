#include "Classes/view/guiExt/DoubleTapGuard.h"

#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
constexpr int beforeEverybody = -100000;
constexpr float samePlace = 30;
constexpr const char* changes[] = {"popup_view_in", "popup_view_out", targetsMoved};
}

DoubleTapGuard* DoubleTapGuard::create() { return initialised(new DoubleTapGuard); }

void DoubleTapGuard::onEnter() {
    Node::onEnter();
    for (const char* change : changes) news()->addObserver(this, &DoubleTapGuard::onChange, change);
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, beforeEverybody, true);
}

void DoubleTapGuard::onExit() {
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void DoubleTapGuard::onChange(Object*) {
    m_hasChanged = true;
    m_timeOfChange = clock::now();
    m_frameOfChange = Director::getInstance()->getTotalFrames();
}

bool DoubleTapGuard::isTooSoon() const {
    if (!m_hasChanged || seconds <= 0) return false;
    // No touches are processed while a popup is being built. If that takes long, the second tap arrives late, so checking the time is not
    // enough.
    const bool hasWaited = Director::getInstance()->getTotalFrames() <= m_frameOfChange + 1;
    // Count from the change, not from the first tap: a reply may close a popup long after the tap that sent the request.
    const double elapsed = clock::now() - m_timeOfChange;
    return hasWaited || (elapsed >= 0 && elapsed < seconds);
}

bool DoubleTapGuard::ccTouchBegan(Touch* touch) {
    if (isTooSoon() && m_lastTouch && touch->getLocation().distance(m_lastTouch->getLocation()) < samePlace) return true;
    m_lastTouch = touch;
    m_hasChanged = false;
    return false;
}

}
