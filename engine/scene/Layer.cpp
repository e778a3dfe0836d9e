/*
 * Connects a node to the touch and keypad dispatchers while it is running, and provides a variant
 * that fills its area with a colour. The setters record what is wanted and pass it on at once if
 * the layer is running. Otherwise `onEnter` does so. Leaving withdraws both registrations but
 * keeps the settings, so a layer that enters again is registered again.
 */
#include "engine/scene/Layer.h"

#include "engine/render/Renderer.h"
#include "engine/run/Director.h"

namespace engine {

Layer* Layer::create() { return initialised(new Layer); }

Layer::Layer() { ignoreAnchorPointForPosition(true); }

Layer::~Layer() = default;

bool Layer::init() {
    Node::setContentSize(Director::getInstance()->getWinSize());
    return true;
}

void Layer::setTouchEnabled(bool enabled) {
    if (m_touchEnabled == enabled) return;
    m_touchEnabled = enabled;
    if (!isRunning()) return;
    if (enabled)
        registerWithTouchDispatcher();
    else
        Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
}

void Layer::setTouchMode(TouchMode mode) {
    if (m_touchMode == mode) return;
    m_touchMode = mode;
    // The mode decides which kind of delegate the layer is, so a running layer has to register
    // again.
    if (m_touchEnabled && isRunning()) registerWithTouchDispatcher();
}

void Layer::setTouchPriority(int priority) {
    // Stored as well as passed on, because each later registration hands it to the dispatcher.
    m_touchPriority = priority;
    Director::getInstance()->getTouchDispatcher()->setPriority(priority, this);
}

void Layer::registerWithTouchDispatcher() {
    TouchDispatcher* dispatcher = Director::getInstance()->getTouchDispatcher();
    if (m_touchMode == TouchMode::OneByOne)
        dispatcher->addTargetedDelegate(this, m_touchPriority, true);
    else
        dispatcher->addStandardDelegate(this, m_touchPriority);
}

void Layer::setKeypadEnabled(bool enabled) {
    m_keypadEnabled = enabled;
    KeypadDispatcher* keypad = Director::getInstance()->getKeypadDispatcher();
    if (enabled && isRunning()) keypad->addDelegate(this);
    // Needs no check for a running layer, as removing an unregistered delegate has no effect.
    if (!enabled) keypad->removeDelegate(this);
}

void Layer::onEnter() {
    if (isRunning()) return;
    if (m_touchEnabled) registerWithTouchDispatcher();
    // Comes before the children enter, so that child layers of equal priority register later and
    // receive a key first.
    if (m_keypadEnabled) Director::getInstance()->getKeypadDispatcher()->addDelegate(this);
    Node::onEnter();
}

void Layer::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Director::getInstance()->getKeypadDispatcher()->removeDelegate(this);
    Node::onExit();
}

ColorLayer* ColorLayer::create(Color4 color) {
    Size window = Director::getInstance()->getWinSize();
    return create(color, window.width, window.height);
}

ColorLayer* ColorLayer::create(Color4 color, float width, float height) { return initialised(new ColorLayer, color, width, height); }

bool ColorLayer::init() { return Layer::init(); }

bool ColorLayer::init(Color4 color, float width, float height) {
    // The basic `init` sets the window's size, which the given size then replaces.
    if (!init()) return false;
    setContentSize(Size(width, height));
    setColor({color.r, color.g, color.b});
    setOpacity(color.a);
    return true;
}

void ColorLayer::draw(Renderer& renderer) {
    renderer.drawRect(Rect({}, getContentSize()), Color4(getDisplayedColor(), getDisplayedOpacity()), m_blend);
}

}
