#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Node that stores the name of a view until shortly after the next "scene_changed". Unused in the game.
class DelayOpenViewController : public Node {
public:
    /// Creates the node and adds it to a display level of the `SceneContainer`. Returns null if there is no `SceneContainer` yet.
    static DelayOpenViewController* create();
    void onEnter() override;
    void onExit() override;

    std::string viewName;

private:
    void onSceneChanged(Object* object);
    void forget(float seconds);
};

}
