#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Node that stores the name of a view and clears it shortly after the next change of scene.
class DelayOpenViewController : public Node {
public:
    /// Adds the new node to its display level; null before the display levels exist.
    static DelayOpenViewController* create();
    void onEnter() override;
    void onExit() override;

    std::string viewName;

private:
    void onSceneChanged(Object* object);
    void forget(float seconds);
};

}
