#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Node that stores the name of a view. Unused in the game.
class DelayOpenViewController : public Node {
public:
    /// Returns null if there is no `SceneContainer` yet.
    static DelayOpenViewController* create();
    void onEnter() override;
    void onExit() override;

    std::string viewName;

private:
    void onSceneChanged(Object* object);
    void forget(float seconds);
};

}
