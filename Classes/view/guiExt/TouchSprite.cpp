/*
 * Attaches itself to a scene layer on creation and listens for touches while it is on stage.
 */
#include "Classes/view/guiExt/TouchSprite.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"

namespace game {

namespace {
constexpr int recorderLevel = 9;
}

TouchSprite* TouchSprite::create() { return initialised(new TouchSprite); }

bool TouchSprite::init() {
    if (!Node::init()) return false;
    setContentSize(windowSize());
    addChild(DoubleTapGuard::create());
    // Without this layer, the node gets no parent here and so receives no touches until a caller
    // adds it.
    if (Layer* layer = scenes()->getCurrentLayerByLevel(recorderLevel)) layer->addChild(this);
    return true;
}

void TouchSprite::onEnter() {
    Node::onEnter();
    // Does not swallow touches, so they still reach the nodes behind.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, -1, false);
}

void TouchSprite::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

}
