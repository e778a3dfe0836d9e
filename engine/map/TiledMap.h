#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/scene/Node.h"

namespace engine {

class Dictionary;
class TiledMap;
class TiledMapCells;

/// The cells of one layer of a map: numbers of tile pictures, 0 for none.
class TiledMapLayer : public Object {
public:
    /// Column and row; row 0 is the top one. 0 outside the map.
    std::uint32_t tileGIDAt(Point cell) const;
    /// Shows at once when the cell is inside the window, and otherwise when the window comes there.
    void setTileGID(std::uint32_t gid, Point cell);
    /// Back to the number in the file.
    void revertTileGID(Point cell);
    void revertAll();

private:
    friend class TiledMap;
    long indexOf(Point cell) const;
    std::string m_name;
    TiledMap* m_map = nullptr;
    const TiledMapCells* m_cells = nullptr;
    std::unordered_map<long, std::uint32_t> m_changed;
};

/// A staggered or orthogonal map of up to a few million cells, of which only those near a centre have pictures.
///
/// Odd rows stand half a cell to the right; cell (c, r) has its centre at
/// ((2 c + 1 or 2 c + 2) × half width, height − (r + 1) × half height).
class TiledMap : public Node {
public:
    /// Null, with one error line, for a missing or damaged file. Parsed maps are kept, so opening one again is quick.
    static TiledMap* create(const std::string& tmx, Point centreCell);
    TiledMap();
    ~TiledMap() override;
    using Node::init;
    bool init(const std::string& tmx, Point centreCell);

    /// Cells across and down.
    Size getMapSize() const { return m_mapSize; }
    /// Points across and down.
    Size getTileSize() const { return m_tileSize; }
    TiledMapLayer* layerNamed(const std::string& name) const;
    /// Entries of a tile; may hold dictionaries. Null when it has none.
    Dictionary* propertiesForGID(std::uint32_t gid) const;
    /// Moves the window of pictures.
    void updateMap(Point centreCell);
    /// So many columns to each side of the centre, and so many rows from it up and, with its own, down.
    void setWindow(int columnsEachSide, int rowsEachSide);
    Point positionAt(Point cell) const;
    /// The cell whose diamond holds the position; may lie outside the map.
    Point cellAt(Point position) const;
    void draw(Renderer& renderer) override;

protected:
    /// The tile that stands in the window where the map has ended: none, unless a map wants to go on there.
    virtual std::uint32_t gidBeyondEdge(const TiledMapLayer& /*layer*/, int /*column*/, int /*row*/) const { return 0; }
    void displayedColorChanged() override;

private:
    friend class TiledMapLayer;
    struct State;
    void buildWindow();
    void addTile(std::uint32_t gid, Point cell);
    std::unique_ptr<State> m_state;
    Size m_mapSize, m_tileSize;
};

}
