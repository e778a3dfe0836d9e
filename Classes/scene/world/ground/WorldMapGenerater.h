#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace game {

/// Developer tool that generates the ground and decoration of a kingdom at random, and writes them to a copy of a map file.
class WorldMapGenerater {
public:
    /// The template "1201xml.tmx" is read from `templateFolder`. The result, "WorldMap.tmx", is written to `resultFolder`.
    static inline std::string templateFolder = ".", resultFolder = ".";

    /// Generates the map, unless an earlier call has done so. Null if the template cannot be read or the result cannot be written.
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

    std::vector<std::uint8_t> m_ground, m_decoration;  // numbers of the images, indexed by tile
};

}
