#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Geometry.h"

namespace engine {

/// Tile ids of a layer, each stored in 1, 2 or 4 bytes, as the largest id needs.
class TiledMapCells {
public:
    explicit TiledMapCells(const std::vector<std::uint32_t>& gids);
    std::uint32_t at(long index) const;

private:
    int m_width = 1;
    std::vector<std::uint8_t> m_bytes;
};

/// Contents of a map file, shared by all maps that are created from it.
///
/// Supports a part of the TMX format: one staggered or orthogonal map, embedded tile sets with one image or an image for each tile, layers
/// as CSV or as base64 with zlib, and properties of tiles.
struct TiledMapFile {
    struct Layer {
        std::string name;
        TiledMapCells cells;
    };
    struct TileSet {
        std::uint32_t firstGid = 1;
        std::string image;  // empty if each tile has its own image
        Size tileSize;
        int columns = 0, count = 0;
        float margin = 0, spacing = 0;
        Point offset;
        std::map<std::uint32_t, std::string> images;
    };

    int columns = 0, rows = 0;
    Size tileSize;
    /// Whether odd rows are shifted by half a cell. Otherwise the map is orthogonal: its cells are rectangles in rows and columns.
    bool isStaggered = true;
    std::string folder;
    std::vector<Layer> layers;
    std::vector<TileSet> tileSets;
    std::map<std::uint32_t, Ref<Dictionary>> properties;

    /// Returns null and logs one error if the file is missing or damaged. Parsed files are cached.
    static std::shared_ptr<const TiledMapFile> load(const std::string& name);
    /// Starts to read the file on another thread, so that a later `load` is quick.
    static void prepare(const std::string& name);
    /// Returns the tile set that contains the tile, or null.
    const TileSet* setOf(std::uint32_t gid) const;
};

}
