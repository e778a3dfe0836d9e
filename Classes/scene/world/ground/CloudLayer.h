#pragma once

#include <optional>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Clouds that move relative to the map, each by its own ratio. The map is the parent of this layer's parent.
class CloudLayer : public Node {
public:
    static CloudLayer* create() { return initialised(new CloudLayer); }
    void addCloud(Node* cloud, int zOrder, Point ratio, Point offset);
    void visit(Renderer& renderer) override;

private:
    struct Cloud {
        Ref<Node> node;
        Point ratio, offset;
    };
    std::vector<Cloud> m_clouds;
    std::optional<Point> m_followed;
};

}
