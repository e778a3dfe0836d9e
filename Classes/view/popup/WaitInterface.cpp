/*
 * Shows a rotating wheel over an area of a parent node, with a dark mask below it if the opacity
 * asks for one. The factory builds both parts hidden through `init`, and `doShowAni` then reveals
 * them, either at once or from a timer after the delay. The instance stays in the parent until
 * `remove` detaches it.
 */
#include "Classes/view/popup/WaitInterface.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {
// The mask below the spinner receives touches before the Yes and No buttons (priority −1), so that the player cannot confirm twice.
constexpr int maskPriority = -10;
}

WaitInterface* WaitInterface::show(Node* parent, Point centre, Size size, int maskOpacity, float delay) {
    if (!parent) return nullptr;
    WaitInterface* wait = initialised(new WaitInterface, centre, size, maskOpacity);
    if (!wait) return nullptr;
    if (delay > 0)
        wait->scheduleOnce(&WaitInterface::doShowAni, delay);
    else
        wait->doShowAni(0);
    parent->addChild(wait);
    return wait;
}

bool WaitInterface::init(Point centre, Size size, int maskOpacity) {
    if (!Layer::init()) return false;
    m_centre = centre;
    m_area = size;
    // The mask goes in before the wheel, so that the wheel is drawn above it.
    createTouchMask(maskOpacity);
    createLoadingAni();
    return true;
}

void WaitInterface::hideAtFirst(float seconds) {
    m_wheel->setVisible(false);
    m_wheel->runAction(Sequence::create(DelayTime::create(seconds), Show::create()));
    const int opacity = m_mask->getOpacity();
    m_mask->setOpacity(0);
    m_mask->runAction(Sequence::create(DelayTime::create(seconds), FadeTo::create(0.1f, opacity)));
}

void WaitInterface::remove() { removeFromParent(); }

void WaitInterface::createTouchMask(int opacity) {
    if (m_mask) m_mask->removeFromParent();
    m_mask = nullptr;
    // A negative opacity leaves `m_mask` null, which is why `doShowAni` tests it.
    if (opacity < 0) return;
    m_mask = CCModelLayerColor::create();
    m_mask->setContentSize(m_area);
    // Moves from the middle of the area to its lower left corner: centre (300, 200) and size 100 ×
    // 60 give (250, 170).
    m_mask->setPosition(m_centre - Point(m_area.width / 2, m_area.height / 2));
    m_mask->setColor(BLACK);
    m_mask->setOpacity(std::min(opacity, 255));
    m_mask->setTouchPriority(maskPriority);
    m_mask->setVisible(false);
    addChild(m_mask);
}

void WaitInterface::createLoadingAni() {
    m_wheel = CCLoadSprite::createSprite("loading_1.png");
    m_wheel->setPosition(m_centre);
    m_wheel->setVisible(false);
    m_wheel->runAction(RepeatForever::create(RotateTo::create(0.5f, 720)));
    addChild(m_wheel);
}

void WaitInterface::doShowAni(float) {
    if (m_mask) m_mask->setVisible(true);
    m_wheel->setVisible(true);
}

}
