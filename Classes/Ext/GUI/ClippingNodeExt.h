#pragma once

#include "Classes/engine.h"

namespace game {

/// Makes nodes that show their children only inside a shape. They are placed by the lower left corner of its box.
class ClippingNodeExt {
public:
    static Node* createRectangle(Size size);
    static Node* createCircle(int radius);
};

}
