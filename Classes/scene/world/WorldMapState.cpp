/*
 * Takes the nodes of a march off the map, and finds a tile's drawn items by tag.
 */
#include "Classes/scene/world/WorldMapState.h"

#include "Classes/scene/world/formation/MarchArmy.h"

namespace game {

namespace {
template <class T>
void drop(Ref<T>& node) {
    if (node) node->removeFromParent();
    node = nullptr;
}
}

void MarchDrawing::removeFigure() {
    if (army) army->armyDelete();
    army = nullptr;
    isFighting = false;
    drop(holder);
    drop(button);
    removeRoute();
}

void MarchDrawing::removeRoute() { drop(line); }

void MarchDrawing::removeMarker() { drop(marker); }

Node* WorldMapState::findItem(int tag) const {
    // The remainder is the tile index: tag 4200007 gives 7, the key under which `put` stored the
    // node.
    const auto nodes = tileNodes.find(tag % tagStep);
    if (nodes == tileNodes.end()) return nullptr;
    for (Node* node : nodes->second)
        if (node->getTag() == tag && node->getParent()) return node;
    return nullptr;
}

}
