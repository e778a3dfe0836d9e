/*
 * Implements two layers that keep touches from the nodes below, one invisible and one coloured.
 * They have different base classes, so each repeats the short overrides, while `changePriority`
 * and `claims` hold the shared logic. Both register as targets that swallow the touches they claim
 * in `ccTouchBegan`.
 */
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {

// Sets the layer's touch priority. A layer on the screen registers for touches again, because the new priority would otherwise have no
// effect.
template <class L>
void changePriority(L* layer, int priority) {
    if (layer->getTouchPriority() == priority) return;
    // The base class is named explicitly because the layers' own `setTouchPriority` calls this
    // function, which would then call itself without end.
    layer->Layer::setTouchPriority(priority);
    if (!layer->isRunning() || !layer->isTouchEnabled()) return;
    layer->setTouchEnabled(false);
    layer->setTouchEnabled(true);
}

// A hidden layer claims nothing. A shown one claims every touch if `inside` is false, otherwise
// just those within its area.
bool claims(const Layer* layer, bool inside, const Touch* touch) { return layer->isShown() && (!inside || isTouchInside(layer, touch)); }

}

CCModelLayer* CCModelLayer::create() { return initialised(new CCModelLayer); }

bool CCModelLayer::init() {
    if (!Layer::init()) return false;
    Layer::setTouchPriority(1);
    setTouchMode(TouchMode::OneByOne);
    setTouchEnabled(true);
    return true;
}

void CCModelLayer::setTouchPriority(int priority) { changePriority(this, priority); }

void CCModelLayer::registerWithTouchDispatcher() {
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, getTouchPriority(), true);
}

bool CCModelLayer::ccTouchBegan(Touch* touch) { return claims(this, m_inside, touch); }

CCModelLayerColor* CCModelLayerColor::create() { return initialised(new CCModelLayerColor); }

bool CCModelLayerColor::init() {
    if (!ColorLayer::init()) return false;
    Layer::setTouchPriority(1);
    setTouchMode(TouchMode::OneByOne);
    setTouchEnabled(true);
    return true;
}

void CCModelLayerColor::setTouchPriority(int priority) { changePriority(this, priority); }

void CCModelLayerColor::registerWithTouchDispatcher() {
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, getTouchPriority(), true);
}

bool CCModelLayerColor::ccTouchBegan(Touch* touch) { return claims(this, m_inside, touch); }

void CCModelLayerColor::ccTouchEnded(Touch* touch) {
    if (m_function) m_function(touch);
}

}
