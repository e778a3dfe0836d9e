#include "Classes/view/guiExt/DoubleTapGuard.h"

#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
constexpr int beforeEverybody = -100000;
constexpr float samePlace = 30;
constexpr const char* changes[] = {"popup_view_in", "popup_view_out", targetsMoved};
}

std::optional<DoubleTapGuard::Moment> DoubleTapGuard::s_dialog;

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

DoubleTapGuard::Moment DoubleTapGuard::Moment::present() { return {clock::now(), Director::getInstance()->getTotalFrames()}; }

bool DoubleTapGuard::Moment::isRecent(double limit) const {
    // No touches are processed while a popup is being built. If that takes long, the tap arrives late, so checking the time is not enough.
    if (Director::getInstance()->getTotalFrames() - frame <= 1) return true;
    const double elapsed = clock::now() - time;
    return elapsed >= 0 && elapsed < limit;
}

void DoubleTapGuard::onChange(Object*) {
    m_hasChanged = true;
    // Count from the change, not from the first tap: a reply may close a popup long after the tap that sent the request.
    m_change = Moment::present();
}

void DoubleTapGuard::protectDialog() { s_dialog = Moment::present(); }

bool DoubleTapGuard::isProtectingDialog() {
    constexpr double timeToNotice = 0.5;
    return s_dialog && seconds > 0 && s_dialog->isRecent(timeToNotice);
}

bool DoubleTapGuard::ccTouchBegan(Touch* touch) {
    if (isProtectingDialog()) return true;
    if (isTooSoon() && m_lastTouch && touch->getLocation().distance(m_lastTouch->getLocation()) < samePlace) return true;
    m_lastTouch = touch;
    m_hasChanged = false;
    return false;
}

}
