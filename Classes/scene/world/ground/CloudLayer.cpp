/*
 * Shifts each cloud by its own ratio of the map's movement, just before drawing. The map is the
 * parent's parent; positions are recalculated when it has moved or a cloud was added.
 */
#include "Classes/scene/world/ground/CloudLayer.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

void CloudLayer::addCloud(Node* cloud, int zOrder, Point ratio, Point offset) {
    addChild(cloud, zOrder);
    m_clouds.push_back({cloud, ratio, offset});
    m_followed.reset();
}

void CloudLayer::visit(Renderer& renderer) {
    const Node* map = getParent() ? getParent()->getParent() : nullptr;
    if (map && m_followed != map->getPosition()) {
        m_followed = map->getPosition();
        const Size half = windowSize() / 2;
        const Point shift((m_followed->x - half.width) / map->getScaleX(), (m_followed->y - half.height) / map->getScaleY());
        // With shift -100, offset 20 and ratio 0.5, the cloud lands at -80 * 0.5 + 20 = -20.
        for (const auto& [node, ratio, offset] : m_clouds)
            node->setPosition(Point((shift.x + offset.x) * ratio.x, (shift.y + offset.y) * ratio.y) + offset);
    }
    Node::visit(renderer);
}

}
