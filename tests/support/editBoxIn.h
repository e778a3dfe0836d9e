#pragma once

#include "Classes/engine.h"

/// Returns the first `EditBox` at or below the node, or null.
inline engine::EditBox* editBoxIn(engine::Node* root) {
    if (auto* box = dynamic_cast<engine::EditBox*>(root)) return box;
    for (engine::Node* child : root->getChildren())
        if (engine::EditBox* box = editBoxIn(child)) return box;
    return nullptr;
}
