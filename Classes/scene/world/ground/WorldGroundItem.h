#pragma once

#include <map>

#include "Classes/engine.h"

namespace game {

struct WorldCityInfo;

/// The nodes that show one tile, filed by kind so that they can be taken off the map again.
class WorldGroundItem : public Object {
public:
    static WorldGroundItem* create(WorldCityInfo& tile) { return initialised(new WorldGroundItem, tile); }
    virtual bool init(WorldCityInfo& tile);
    WorldCityInfo& getTile() const { return *m_tile; }

    void addToWorldMap(int kind, Node* node, Node* parent, Point position);
    /// Null for a kind that was never added.
    Array* getNodeByType(int kind) const;
    void removeFromWorldMapByType(int kind);
    void removeFromWorldMap();

private:
    WorldCityInfo* m_tile = nullptr;
    std::map<int, Ref<Array>> m_nodes;
};

/// The same for what stands on four tiles.
class WorldTileFourGroundItem : public WorldGroundItem {
public:
    static WorldTileFourGroundItem* create(WorldCityInfo& tile) { return initialised(new WorldTileFourGroundItem, tile); }
};

/// The same for a monster.
class WorldFieldMonster : public WorldGroundItem {
public:
    static WorldFieldMonster* create(WorldCityInfo& tile) { return initialised(new WorldFieldMonster, tile); }
};

}
