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

/// Layer of a map. Each cell contains the id (GID) of a tile, or 0 for no tile.
class TiledMapLayer : public Object {
public:
    /// Returns the id of the tile in a cell, which is given by its column and row; row 0 is at the top. Returns 0 for an empty cell and
    /// outside the map.
    std::uint32_t tileGIDAt(Point cell) const;
    /// Changes the tile of a cell. The change shows as soon as the cell is inside the window.
    void setTileGID(std::uint32_t gid, Point cell);
    /// Restores the tile that the map file has in this cell.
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

/// Staggered or orthogonal map of up to 4 million cells. Only the cells in a window are drawn: a rectangle of cells around a centre cell,
/// which `updateMap` changes.
///
/// In a staggered map, each row is half a tile lower than the row above it, and odd rows are shifted to the right by half a tile. Rows are
/// counted from 0 at the top.
class TiledMap : public Node {
public:
    /// Returns null and logs one error if the file is missing or damaged. Parsed files are cached, so opening a map again is quick.
    static TiledMap* create(const std::string& tmx, Point centreCell);
    TiledMap();
    ~TiledMap() override;
    using Node::init;
    bool init(const std::string& tmx, Point centreCell);

    /// Returns the number of columns and rows.
    Size getMapSize() const { return m_mapSize; }
    /// Returns the size of a tile in points.
    Size getTileSize() const { return m_tileSize; }
    TiledMapLayer* layerNamed(const std::string& name) const;
    /// Returns the properties of a tile, which may contain dictionaries; null if it has none.
    Dictionary* propertiesForGID(std::uint32_t gid) const;
    /// Moves the window of drawn cells to another centre.
    void updateMap(Point centreCell);
    /// Sets the size of the window in cells. `columnsEachSide` columns are drawn to the left and to the right of the centre, `rowsEachSide`
    /// rows above it, and as many rows from the centre's own row downwards.
    void setWindow(int columnsEachSide, int rowsEachSide);
    /// Returns the position of a cell's centre.
    Point positionAt(Point cell) const;
    /// Returns the cell at a position, which may be outside the map.
    Point cellAt(Point position) const;
    void draw(Renderer& renderer) override;

protected:
    /// Returns the id of the tile to draw at a place outside the map; 0 for none. A subclass can override this to continue the map there.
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
