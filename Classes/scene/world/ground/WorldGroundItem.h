#pragma once

#include <map>

#include "Classes/engine.h"

namespace game {

struct WorldCityInfo;

/// The nodes that show one tile. The game stores them in `WorldMapState` instead.
class WorldGroundItem : public Object {
public:
    static WorldGroundItem* create(WorldCityInfo& tile) { return initialised(new WorldGroundItem, tile); }
    virtual bool init(WorldCityInfo&) { return true; }

    void addToWorldMap(int kind, Node* node, Node* parent, Point position);
    /// Returns the nodes of this kind; null if none was added.
    Array* getNodeByType(int kind) const;
    void removeFromWorldMapByType(int kind);
    void removeFromWorldMap();

private:
    std::map<int, Ref<Array>> m_nodes;
};

/// The nodes of an object that covers four tiles.
class WorldTileFourGroundItem : public WorldGroundItem {
public:
    static WorldTileFourGroundItem* create(WorldCityInfo& tile) { return initialised(new WorldTileFourGroundItem, tile); }
};

/// The nodes of a monster.
class WorldFieldMonster : public WorldGroundItem {
public:
    static WorldFieldMonster* create(WorldCityInfo& tile) { return initialised(new WorldFieldMonster, tile); }
};

}
