/*
 * Decides whether a touch is a tap on a visible node, and runs an action if so. A `TapArea` takes
 * its place and visibility from its parent, and receives touches only between `onEnter` and
 * `onExit`.
 */
#include "Classes/Ext/GUI/TapArea.h"

namespace game {

bool isTap(const Touch* touch, float tolerance) {
    const Point way = touch->getLocation() - touch->getStartLocation();
    // Each axis counts by itself: with a tolerance of 30, a touch that moved 30 points both across
    // and up is still a tap.
    return std::abs(way.x) <= tolerance && std::abs(way.y) <= tolerance;
}

bool isTouchOnShown(const Node* node, const Touch* touch) {
    if (!node || !node->isShown() || !isTouchInside(node, touch)) return false;
    for (const Node* around = node->getParent(); around; around = around->getParent())
        if (around->clipsAway(touch->getLocation())) return false;
    return true;
}

TapArea* TapArea::addTo(Node* node, std::function<void()> action, float tolerance, int priority, bool swallows) {
    TapArea* area = initialised(new TapArea);
    area->m_action = std::move(action);
    area->m_tolerance = tolerance;
    area->m_priority = priority;
    area->m_swallows = swallows;
    // Comes last, because `onEnter` reads the priority and the swallow flag when it registers the
    // area.
    node->addChild(area);
    return area;
}

void TapArea::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, m_priority, m_swallows);
}

void TapArea::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

bool TapArea::ccTouchBegan(Touch* touch) { return isTouchOnShown(getParent(), touch); }

void TapArea::ccTouchEnded(Touch* touch) {
    // Checks the node again, since it may have been hidden or moved during the touch.
    if (isTap(touch, m_tolerance) && isTouchOnShown(getParent(), touch) && !ScrollView::isMovedAround(this)) m_action();
}

}
