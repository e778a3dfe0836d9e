/*
 * Starts the engine with a single scene, a plain colour layer with a title on it, and halts the
 * animation while the app is in the background.
 */
#include "player/Demo.h"

#include "engine/action/Actions.h"
#include "engine/run/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

using namespace engine;

bool Demo::applicationDidFinishLaunching() {
    Size window = Director::getInstance()->getWinSize();
    Scene* scene = Scene::create();
    scene->addChild(ColorLayer::create({52, 78, 60, 255}));
    Label* title = Label::create("Walled City", "", 48);
    // Half of each side: a window of 640 by 852 puts the title at 320, 426.
    title->setPosition({window.width / 2, window.height / 2});
    scene->addChild(title);
    Director::getInstance()->runWithScene(scene);
    return true;
}

void Demo::applicationDidEnterBackground() { Director::getInstance()->stopAnimation(); }
void Demo::applicationWillEnterForeground() { Director::getInstance()->startAnimation(); }
