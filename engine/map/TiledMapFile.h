#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Geometry.h"

namespace engine {

/// The tile numbers of a layer, in as few bytes each as the largest needs.
class TiledMapCells {
public:
    explicit TiledMapCells(const std::vector<std::uint32_t>& gids);
    std::uint32_t at(long index) const;

private:
    int m_width = 1;
    std::vector<std::uint8_t> m_bytes;
};

/// What a map's file says; shared by all maps that are made from it.
///
/// A part of the TMX format: one staggered or orthogonal map, tile sets within the file that cut one picture or name one for each tile,
/// layers as CSV or as base64 with zlib, and properties of tiles.
struct TiledMapFile {
    struct Layer {
        std::string name;
        TiledMapCells cells;
    };
    struct TileSet {
        std::uint32_t firstGid = 1;
        std::string image;  // empty: every tile names its own
        Size tileSize;
        int columns = 0, count = 0;
        float margin = 0, spacing = 0;
        Point offset;
        std::map<std::uint32_t, std::string> images;
    };

    int columns = 0, rows = 0;
    Size tileSize;
    /// Else the cells are rectangles in plain rows and columns.
    bool isStaggered = true;
    std::string folder;
    std::vector<Layer> layers;
    std::vector<TileSet> tileSets;
    std::map<std::uint32_t, Ref<Dictionary>> properties;

    /// Null, with one error line, when the file is missing or damaged. Files are parsed once and kept.
    static std::shared_ptr<const TiledMapFile> load(const std::string& name);
    /// Reads the file on a worker, so that `load` need not.
    static void prepare(const std::string& name);
    /// The set that holds the tile, or null.
    const TileSet* setOf(std::uint32_t gid) const;
};

}
