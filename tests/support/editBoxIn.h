#pragma once

#include "Classes/engine.h"

/// The first box for typing in or below the node; null when there is none.
inline engine::EditBox* editBoxIn(engine::Node* root) {
    if (auto* box = dynamic_cast<engine::EditBox*>(root)) return box;
    for (engine::Node* child : root->getChildren())
        if (engine::EditBox* box = editBoxIn(child)) return box;
    return nullptr;
}
