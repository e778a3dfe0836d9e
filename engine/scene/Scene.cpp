/*
 * Gives a new scene the director's window size, read in init.
 */
#include "engine/scene/Scene.h"

#include "engine/run/Director.h"

namespace engine {

Scene* Scene::create() { return initialised(new Scene); }

bool Scene::init() {
    setContentSize(Director::getInstance()->getWinSize());
    return true;
}

}
