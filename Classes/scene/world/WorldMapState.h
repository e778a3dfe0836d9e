#pragma once

#include <list>
#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/QuestionPause.h"
#include "Classes/scene/world/WorldMapLayers.h"

namespace game {

class DynamicTiledMap;
class HFViewport;
class MarchArmy;

/// The nodes that show one march.
struct MarchDrawing {
    /// The figure with its formation, line and button; the marker of a field stays.
    void removeFigure();
    void removeRoute();
    void removeMarker();

    std::string uuid;
    Ref<Sprite> holder;
    Ref<MarchArmy> army;
    Ref<Node> line, button, marker;
    bool isFighting = false;
};

/// What the source files of the world map's scene share.
struct WorldMapState {
    /// Adds the node and files it under the tile of its tag: the index for a picture, `getBatchTag` for an item.
    template <class T>
    T* put(T* node, Node* parent, Point position, int zOrder, int tag) {
        node->setPosition(position);
        parent->addChild(node, zOrder, tag);
        tileNodes[tag % tagStep].push_back(node);
        return node;
    }
    /// Null when no such item is drawn.
    Node* findItem(int tag) const;
    /// Above the highest tile index, so that no two items share a tag.
    static constexpr int tagStep = 2100000;

    DynamicTiledMap* map = nullptr;
    HFViewport* viewport = nullptr;
    WorldMapLayers layers;
    /// What of the map lies in the window or near it.
    Rect nearWindow;

    // The server's tiles
    int requestTime = 0;
    unsigned lastAnswer = 0;
    QuestionPause pauseAfterTiles;
    std::vector<int> answeredTiles;  // not yet in order
    std::vector<int> pendingTiles;   // the farthest first
    bool isCreatingTiles = false;
    std::list<int> drawnTiles;  // the oldest first
    std::set<int> clearedGround;
    std::unordered_map<int, std::vector<Ref<Node>>> tileNodes;
    int throneState = 0;

    // Taps
    int touchedTile = 0, openedTile = 0;
    bool isOpeningPopup = false;
    /// The cities that leave or land just now.
    std::multiset<int> movingCities;

    // Marches, by their tags
    std::unordered_map<int, MarchDrawing> marches;
    std::map<std::string, Ref<Animation>> animations;
    std::map<int, std::vector<Ref<Node>>> walkParticles;
    std::vector<Node*> particleBatches, walkParticleBatches;
};

/// The four tiles of a city in the order of their pictures: front, left, back, right. The front one carries the labels.
std::vector<int> tilesOfCity(int anchor);
/// Of a city or the throne.
int labelTileOf(int anchor);

}
