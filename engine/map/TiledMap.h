#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class Dictionary;

/// The cells of one layer of a map: numbers of tile pictures, 0 for none.
class TiledMapLayer : public Object {
public:
    const std::string& getLayerName() const { return m_name; }
    /// Column and row; row 0 is the top one. 0 outside the map.
    std::uint32_t tileGIDAt(Point cell) const;
    /// Shows at once when the cell is inside the window, and otherwise when the window comes there.
    void setTileGID(std::uint32_t gid, Point cell);
    /// Back to the number in the file.
    void revertTileGID(Point cell);

private:
    friend class TiledMap;
    std::string m_name;
    class TiledMap* m_map = nullptr;
    std::shared_ptr<const std::vector<std::uint8_t>> m_cells;
    std::vector<std::pair<std::uint32_t, std::uint32_t>> m_changed;
};

/// A staggered map of up to a million cells, of which only those near a centre have pictures.
///
/// Odd rows stand half a cell to the right; cell (c, r) has its centre at
/// ((2 c + 1 or 2 c + 2) × half width, height − (r + 1) × half height).
class TiledMap : public Node {
public:
    /// Null, with one error line, for a missing or damaged file. Parsed maps are kept, so opening one again is quick.
    static TiledMap* create(const std::string& tmx, Point centreCell);
    ~TiledMap() override;
    /// Cells across and down.
    Size getMapSize() const { return m_mapSize; }
    /// Points across and down.
    Size getTileSize() const { return m_tileSize; }
    TiledMapLayer* layerNamed(const std::string& name) const;
    /// Entries of a tile; may hold dictionaries. Null when it has none.
    Dictionary* propertiesForGID(std::uint32_t gid) const;
    /// Moves the window of pictures: so many columns and rows to each side.
    void updateMap(Point centreCell);
    void setWindow(int columnsEachSide, int rowsEachSide);
    Point positionAt(Point cell) const;
    Point cellAt(Point position) const;
    void draw(Renderer& renderer) override;

private:
    friend class TiledMapLayer;
    struct State;
    std::unique_ptr<State> m_state;
    Size m_mapSize, m_tileSize;
};

}
