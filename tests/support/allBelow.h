#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// All nodes of this class, hidden ones too, parents before their children. For what the player sees there is Shown.h.
template <class T>
std::vector<T*> allBelow(Node* root) {
    std::vector<T*> found;
    if (auto* each = dynamic_cast<T*>(root)) found.push_back(each);
    for (Node* child : root->getChildren())
        for (T* each : allBelow<T>(child)) found.push_back(each);
    return found;
}

}
