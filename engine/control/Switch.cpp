#include "engine/control/Slider.h"

namespace engine {

Switch* Switch::create(Node* on, Node* off, Node* thumb) { return initialised(new Switch, on, off, thumb); }

bool Switch::init(Node* on, Node* off, Node* thumb) {
    if (!Control::init() || !on || !off || !thumb) return false;
    m_onNode = on;
    m_offNode = off;
    m_thumb = thumb;
    setContentSize(on->getContentSize());
    addChild(off);
    addChild(on);
    addChild(thumb);
    setOn(true);
    return true;
}

void Switch::setOn(bool on, bool) {
    m_on = on;
    m_onNode->setVisible(on);
    m_offNode->setVisible(!on);
}

bool Switch::ccTouchBegan(Touch* touch) { return canTakeTouch(touch); }

void Switch::ccTouchEnded(Touch* touch) {
    if (!isTouchInside(touch)) return;
    setOn(!m_on, true);
    sendActionsForControlEvents(ControlEventValueChanged);
}

}
