#include <algorithm>

#include "engine/action/Actions.h"
#include "engine/control/ScrollView.h"
#include "engine/control/Slider.h"

namespace engine {

Switch* Switch::create(Node* on, Node* off, Node* thumb) { return initialised(new Switch, on, off, thumb); }

bool Switch::init(Node* on, Node* off, Node* thumb) {
    if (!Control::init() || !on || !off) return false;
    m_onNode = on;
    m_offNode = off;
    m_thumb = thumb;
    const Size size(on->getContentSize().width, std::max(on->getContentSize().height, thumb ? thumb->getContentSize().height : 0));
    setContentSize(size);
    for (Node* part : {off, on, thumb}) {
        if (!part) continue;
        part->setAnchorPoint(Point(0.5f, 0.5f));
        part->setPosition(size.width / 2, size.height / 2);
        addChild(part);
    }
    setOn(true);
    return true;
}

void Switch::setOn(bool on, bool animated) {
    m_on = on;
    m_onNode->setVisible(on);
    m_offNode->setVisible(!on);
    if (!m_thumb) return;
    const float rim = m_thumb->getContentSize().width / 2;
    const Point place(on ? getContentSize().width - rim : rim, getContentSize().height / 2);
    m_thumb->stopAllActions();
    if (animated)
        m_thumb->runAction(MoveTo::create(0.1f, place));
    else
        m_thumb->setPosition(place);
}

bool Switch::ccTouchBegan(Touch* touch) { return canTakeTouch(touch); }

void Switch::ccTouchEnded(Touch* touch) {
    if (!isEnabled() || !isShown() || !isTouchInside(touch) || ScrollView::isMovedAround(this)) return;
    setOn(!m_on, true);
    sendActionsForControlEvents(ControlEventValueChanged);
}

}
