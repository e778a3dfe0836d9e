#pragma once

#include "Classes/engine.h"

namespace game {

/// Node that clips its children to its own size.
class CCClipNode : public ClipNode {
public:
    static CCClipNode* create(Size size) {
        auto* node = initialised(new CCClipNode);
        node->setContentSize(size);
        return node;
    }
    static CCClipNode* create(int width, int height) { return create(Size(static_cast<float>(width), static_cast<float>(height))); }
};

}
