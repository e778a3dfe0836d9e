#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// Root node of everything that is shown. The director runs one scene at a time. A scene is as large as the window.
class Scene : public Node {
public:
    static Scene* create();
    bool init() override;
};

}
