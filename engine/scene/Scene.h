#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// Root node of everything on stage, which the director runs. As large as the window.
class Scene : public Node {
public:
    static Scene* create();
    bool init() override;
};

}
