#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Icon of a resource that flies from a building to the resource's counter in the main HUD, and then removes itself.
class FlyCell : public Node {
public:
    /// `start` and `end` are in the parent's coordinates. With several frames, `picture` is the beginning of their names, such as "Food"
    /// for "Food_1.png".
    static FlyCell* create(Point start, Point end, int resourceType, const std::string& picture, int frameCount, float delay);
    bool init(Point start, Point end, int resourceType, const std::string& picture, int frameCount, float delay);

private:
    using Node::init;
    void onFlyCellDelete();
    int m_type = 0;
};

}
