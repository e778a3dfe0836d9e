#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// Returns all nodes of this class, including hidden ones, parents before their children. `allShown` returns only visible nodes.
template <class T>
std::vector<T*> allBelow(Node* root) {
    std::vector<T*> found;
    if (auto* each = dynamic_cast<T*>(root)) found.push_back(each);
    for (Node* child : root->getChildren())
        for (T* each : allBelow<T>(child)) found.push_back(each);
    return found;
}

}
