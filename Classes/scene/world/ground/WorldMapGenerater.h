#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace game {

/// A developer's tool: rolls the ground and the decoration of a kingdom, and writes them into a copy of a map file.
class WorldMapGenerater {
public:
    /// Where "1201xml.tmx" is read and "WorldMap.tmx" is written.
    static inline std::string templateFolder = ".", resultFolder = ".";

    /// The first call generates the map; null when the template cannot be read or the result not be written.
    static WorldMapGenerater* create();
    bool generateMap();

private:
    bool init() { return generateMap(); }
    void initMap();
    void addRelic();
    void addRelicToMap(int x, int y, int width, int height);
    void addTileFourLand(int kind, std::set<int> claimed = {});
    void addTileFourCells(int start, int steps, std::set<int>& claimed) const;
    bool canGrowOn(int index, const std::set<int>& claimed) const;
    void addMoutains();
    void addMountain(int x, int y);
    void addLandDecoration();
    bool isOpenLand(int index) const;
    bool outputFile() const;

    std::vector<std::uint8_t> m_ground, m_decoration;  // by tile index
};

}
