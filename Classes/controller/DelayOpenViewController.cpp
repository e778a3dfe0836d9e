/*
 * Holds a view name on the displayed scene layer and clears it shortly after a scene change,
 * listening only between onEnter and onExit.
 */
#include "Classes/controller/DelayOpenViewController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"

namespace game {

namespace {
constexpr int displayLevel = 6, zOrder = 998;
constexpr float delay = 0.2f;
}

// The layer takes the node as its child; without that layer nothing is created.
DelayOpenViewController* DelayOpenViewController::create() {
    Layer* level = scenes()->getCurrentLayerByLevel(displayLevel);
    DelayOpenViewController* controller = level ? initialised(new DelayOpenViewController) : nullptr;
    if (controller) level->addChild(controller, zOrder);
    return controller;
}

void DelayOpenViewController::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &DelayOpenViewController::onSceneChanged, "scene_changed");
}

void DelayOpenViewController::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

// The name can still be read for 0.2 seconds after the notification.
void DelayOpenViewController::onSceneChanged(Object*) { scheduleOnce(&DelayOpenViewController::forget, delay); }

void DelayOpenViewController::forget(float) { viewName.clear(); }

}
