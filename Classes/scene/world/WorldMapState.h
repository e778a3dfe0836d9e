#pragma once

#include <list>
#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/RequestInterval.h"
#include "Classes/scene/world/WorldMapLayers.h"

namespace game {

class DynamicTiledMap;
class HFViewport;
class MarchArmy;

/// The nodes that show one march.
struct MarchDrawing {
    /// Removes the figure with its formation, line and button; the marker on a resource field stays.
    void removeFigure();
    void removeRoute();
    void removeMarker();

    std::string uuid;
    /// The parent node of the march's figures, which moves along the route.
    Ref<Sprite> holder;
    Ref<MarchArmy> army;
    Ref<Node> line, button, marker;
    bool isFighting = false;
};

/// The data shared by the source files of WorldMapView.
struct WorldMapState {
    /// Adds a node that shows something on a tile, so that it can be found by its tag and removed with the tile. `tag` is the tile
    /// index for the tile's own image, or the result of `getBatchTag` for another item.
    template <class T>
    T* put(T* node, Node* parent, Point position, int zOrder, int tag) {
        node->setPosition(position);
        parent->addChild(node, zOrder, tag);
        tileNodes[tag % tagStep].push_back(node);
        return node;
    }
    /// Returns the node of the item with this tag; null if the item is not drawn.
    Node* findItem(int tag) const;
    /// The tag of an item is its tile's index plus a multiple of this step. The step is greater than any tile index.
    static constexpr int tagStep = 2100000;

    DynamicTiledMap* map = nullptr;
    HFViewport* viewport = nullptr;
    WorldMapLayers layers;
    /// The part of the map that is in the window or close to it.
    Rect nearWindow;

    // Requests for the server's tiles, and drawing of these tiles
    int requestTime = 0;
    unsigned lastAnswer = 0;
    RequestInterval pauseAfterTiles;
    std::vector<int> answeredTiles;  // indices of the tiles in new answers, until the worker thread has sorted them
    std::vector<int> pendingTiles;   // indices of the tiles still to be drawn, the farthest first
    bool isCreatingTiles = false;
    std::list<int> drawnTiles;  // indices of the drawn tiles, in the order in which they were drawn
    std::set<int> clearedGround;
    std::unordered_map<int, std::vector<Ref<Node>>> tileNodes;
    int throneState = 0;
    /// The latest start or end of a war for the throne at which the throne's tile was requested again.
    int throneTimeAsked = 0;

    // Tapped tiles and animated cities
    int touchedTile = 0, openedTile = 0, highlightedTile = 0;
    bool isOpeningPopup = false;
    /// The cities whose departure or arrival is being animated.
    std::multiset<int> movingCities;

    // Marches and their effects. The key of `marches` is `MarchInfo::marchTag`.
    std::unordered_map<int, MarchDrawing> marches;
    std::map<std::string, Ref<Animation>> animations;
    std::map<int, std::vector<Ref<Node>>> walkParticles;
    std::vector<Node*> particleBatches, walkParticleBatches;
};

}
