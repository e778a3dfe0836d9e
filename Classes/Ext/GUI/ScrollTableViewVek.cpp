#include "Classes/Ext/GUI/ScrollTableViewVek.h"

#include <cmath>

namespace game {

namespace {
constexpr float shortestSwipe = 10, glideSeconds = 0.3f;

float swipeOf(const Touch* touch) { return touch->getLocation().x - touch->getStartLocation().x; }
bool isSwipe(const Touch* touch) { return std::abs(swipeOf(touch)) > shortestSwipe; }
}

ScrollTableViewVek* ScrollTableViewVek::create(Size size, float cellLength, int count) {
    return initialised(new ScrollTableViewVek, size, cellLength, count);
}

bool ScrollTableViewVek::init(Size size, float cellLength, int count) {
    if (!Node::init()) return false;
    setContentSize(size);
    m_cellLength = cellLength;
    m_count = count;
    m_container = Node::create();
    addChild(m_container);
    return true;
}

void ScrollTableViewVek::onEnter() {
    // Register this strip for touches before the buttons in its cells. Among delegates of equal priority, the one that registers last
    // receives touches first, and these must be the buttons.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
    Node::onEnter();
}

void ScrollTableViewVek::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

int ScrollTableViewVek::within(int index) const { return std::clamp(index, 0, std::max(0, m_count - 1)); }

void ScrollTableViewVek::jumpTo(int index) {
    m_current = within(index);
    m_container->stopAllActions();
    m_container->setPositionX(placeFor(m_current));
}

void ScrollTableViewVek::glideTo(int index) {
    const int before = std::exchange(m_current, within(index));
    m_container->stopAllActions();
    m_container->runAction(EaseBackOut::create(MoveTo::create(glideSeconds, Point(placeFor(m_current), 0))));
    if (before != m_current && m_callback) m_callback();
}

bool ScrollTableViewVek::ccTouchBegan(Touch* touch) {
    if (!m_isTouchEnabled || !isShown() || !isTouchInside(this, touch)) return false;
    m_container->stopAllActions();
    m_grip = m_container->getPositionX();
    return true;
}

// Moves the strip with the touch, but at most to the neighbouring cell, and not past the ends.
void ScrollTableViewVek::ccTouchMoved(Touch* touch) {
    if (isSwipe(touch)) m_container->setPositionX(std::clamp(m_grip + swipeOf(touch), placeFor(m_current + 1), placeFor(m_current - 1)));
}

void ScrollTableViewVek::ccTouchEnded(Touch* touch) {
    if (isSwipe(touch))
        moveOneCell(swipeOf(touch) > 0);
    else
        glideTo(m_current);
}

void ScrollTableViewVek::ccTouchCancelled(Touch*) { glideTo(m_current); }

}
