#pragma once

#include <optional>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Clouds that scroll at another speed than the map. Unused in the game.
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
