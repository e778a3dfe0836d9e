#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// What the director runs: the root of everything on stage, as large as the window.
class Scene : public Node {
public:
    static Scene* create();
    bool init() override;
};

}
