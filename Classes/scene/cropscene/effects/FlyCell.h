#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A resource's picture that flies from a building to its counter in the main HUD, and ends there.
class FlyCell : public Node {
public:
    /// Points are the parent's. With several frames `picture` is the beginning of their names: "Food" for "Food_1.png".
    static FlyCell* create(Point start, Point end, int resourceType, const std::string& picture, int frameCount, float delay);
    bool init(Point start, Point end, int resourceType, const std::string& picture, int frameCount, float delay);

private:
    using Node::init;
    void onFlyCellDelete();
    int m_type = 0;
};

}
