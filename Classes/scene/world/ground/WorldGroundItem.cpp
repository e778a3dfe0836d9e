/*
 * Adds nodes to the scene and remembers them by kind, so that one kind, or the whole tile, can be
 * taken out later.
 */
#include "Classes/scene/world/ground/WorldGroundItem.h"

namespace game {

void WorldGroundItem::addToWorldMap(int kind, Node* node, Node* parent, Point position) {
    node->setPosition(position);
    parent->addChild(node);
    Ref<Array>& nodes = m_nodes[kind];
    if (!nodes) nodes = Array::create();
    nodes->addObject(node);
}

Array* WorldGroundItem::getNodeByType(int kind) const {
    const auto nodes = m_nodes.find(kind);
    return nodes == m_nodes.end() ? nullptr : nodes->second.get();
}

void WorldGroundItem::removeFromWorldMapByType(int kind) {
    Array* nodes = getNodeByType(kind);
    if (!nodes) return;
    for (unsigned i = 0; i < nodes->count(); ++i) nodes->at<Node>(i)->removeFromParent();
    nodes->removeAllObjects();
}

void WorldGroundItem::removeFromWorldMap() {
    // Removing a kind empties its array but leaves the map's entry, so this loop stays valid; the
    // entries go afterwards.
    for (const auto& [kind, nodes] : m_nodes) removeFromWorldMapByType(kind);
    m_nodes.clear();
}

}
