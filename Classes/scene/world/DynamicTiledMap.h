#pragma once

#include <string>

#include "Classes/engine.h"
#include "engine/map/TiledMap.h"

namespace game {

/// The land of a kingdom. Shows the cells around a centre, and requests their tiles from the server when the view has moved on.
///
/// There are three kinds of coordinates: the cell of the tiled map (`TilePoint`), the server's tile point (`NewViewPoint`), and the
/// position in this node (`ViewPoint`).
class DynamicTiledMap : public TiledMap {
public:
    static constexpr Size tileSize{256, 144}, sceneSize{128384, 144144};
    static constexpr int columns = 501, rows = 2001;
    /// An answer of the server covers at least this area, in cells.
    static constexpr int windowColumns = 13, windowRows = 50;

    static DynamicTiledMap* create(const std::string& file, Point centre);
    bool init(const std::string& file, Point centre);

    /// Converts a position on the map between an upward and a downward y axis, in either direction.
    static Point exchangeGLToTile(Point position) { return {position.x, sceneSize.height - position.y}; }
    static Point getNewViewPointByTilePoint(Point cell);
    static Point getViewPointByNewViewPoint(Point point);
    static Point getViewPointByTilePoint(Point cell);
    /// Returns the cell that contains the position; (0, 0) if there is none.
    static Point getTilePointByViewPoint(Point position);
    static Point getNewViewPointByViewPoint(Point position);
    static Point getTilePointByNewViewPoint(Point point);
    /// Converts the server's tile index to a position in this node.
    static Point positionOfTile(int index);
    /// Converts a cell to the server's tile index.
    static int indexOfCell(Point cell);

    using TiledMap::setPosition;
    void setPosition(Point position) override;
    void setScale(float scale) override;
    using TiledMap::setScale;
    /// Updates the current centre; returns true if the view has moved so far that new tiles must be requested.
    bool isNeedUpdate();
    /// As the argument of `updateDynamicMap`: the centre of the last request, or the new centre if `isNeedUpdate` has just returned true.
    static constexpr Point lastCentre{-1, -1};
    /// Requests the tiles around a cell.
    void updateDynamicMap(Point cell);
    Point getRequestCentre() const { return m_requestCentre; }

    bool isRequestSent = false;

protected:
    std::uint32_t gidBeyondEdge(const TiledMapLayer& layer, int column, int row) const override;

private:
    Point m_currentCentre, m_requestCentre;
};

/// Returns whether the point is in the diamond-shaped cell with this centre. A point on the line between two cells belongs to only one of
/// them.
bool PtInPolygon(Point point, Point centre);

}
