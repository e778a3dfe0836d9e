#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Remembers the name of one view until just after the next change of scene.
class DelayOpenViewController : public Node {
public:
    /// Puts itself on its display level; null before there are levels.
    static DelayOpenViewController* create();
    void onEnter() override;
    void onExit() override;

    std::string viewName;

private:
    void onSceneChanged(Object* object);
    void forget(float seconds);
};

}
