#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>

#include "Classes/engine.h"
#include "engine/map/TiledMap.h"

namespace game {

class TiledFourCell;

/// A layer of clouds that is cleared tile by tile. Unused in the game.
class BlackCloud : public Layer {
public:
    static BlackCloud* create(const std::string& name, int width, int height);
    using Layer::init;
    bool init(const std::string& name, int width, int height);

    void openFog(const std::string& tiles);
    void openFog(Point point, int radius);
    /// Returns whether the point is in the cleared area.
    bool checkFog(float x, float y) const;
    int getFogOpenPercent(int total) const;

    static Point getMapTiledPos(const TiledMap* map, Point point);
    TiledFourCell* getCellByTiledPos(Point tile);
    TiledMap* getMap() const { return m_map; }

private:
    using Tile = std::pair<int, int>;
    void initFog();
    void setFogAroundPt(Point tile);
    void addCorners(Point tile, int corners);
    void refreshFog();
    void setGidByTotalNum(TiledMapLayer* layer, Point tile);

    Ref<TiledMap> m_map;
    std::map<Tile, Ref<TiledFourCell>> m_cells;
    std::set<Tile> m_changed;
    std::string m_name;
    int m_width = 0, m_height = 0;
};

}
