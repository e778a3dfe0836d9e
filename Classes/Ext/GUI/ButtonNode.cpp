/*
 * Passes touches on to the handlers that the owner sets, for a rectangle around the node's
 * position. The node is registered with the touch dispatcher from `onEnter` to `onExit`. A touch
 * that `ccTouchBegan` accepts later reaches `tell`, which calls the plain handler only if the full
 * one is not set.
 */
#include "Classes/Ext/GUI/ButtonNode.h"

namespace game {

ButtonNode* ButtonNode::create(Size touchSize) {
    auto* node = initialised(new ButtonNode);
    node->m_touchSize = touchSize;
    return node;
}

void ButtonNode::onEnter() {
    Node::onEnter();
    listen();
}

void ButtonNode::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void ButtonNode::listen() { Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, m_priority, m_swallow); }

void ButtonNode::setPriority(int priority) {
    if (priority == m_priority) return;
    m_priority = priority;
    // Off stage the new value is only stored, and `onEnter` registers with it later.
    if (isRunning()) listen();
}

void ButtonNode::setSwallow(bool swallow) {
    if (swallow == m_swallow) return;
    m_swallow = swallow;
    if (isRunning()) listen();
}

bool ButtonNode::isTouchInNode(const Touch* touch) const {
    if (!getParent()) return false;
    // Measured in the parent's space, so the node's own scale does not change the area. A width of
    // 100 accepts offsets between -50 and 50, without the ends.
    const Point way = getParent()->convertToNodeSpace(touch->getLocation()) - getPosition();
    return std::abs(way.x) < m_touchSize.width / 2 && std::abs(way.y) < m_touchSize.height / 2;
}

// Call copies of the handlers, because a handler may replace itself while it runs.
bool ButtonNode::ccTouchBegan(Touch* touch) {
    if (const TouchBegan function = touchBegan) return function(this, touch);
    if (!isShown() || !isTouchInNode(touch)) return false;
    if (const InsideFunction plain = doBegin) plain(true);
    return true;
}

void ButtonNode::tell(Touch* touch, TouchFunction function, InsideFunction plain) {
    if (function)
        function(this, touch);
    else if (plain)
        plain(isTouchInNode(touch));
}

}
