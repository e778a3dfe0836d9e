#pragma once

#include "Classes/engine.h"

namespace game {

/// An area that stands on its corner like a tile of the map: the diamond between the middles of the node's sides.
class CCTouchNode : public Node {
public:
    static CCTouchNode* create(Size size);
    /// For a touch's place in the window.
    bool containsPoint(Point window) const;
};

}
