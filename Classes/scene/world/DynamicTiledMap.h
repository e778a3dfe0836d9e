#pragma once

#include <string>

#include "Classes/engine.h"
#include "engine/map/TiledMap.h"

namespace game {

/// The land of a kingdom: shows the cells around a centre, and asks the server for their tiles when the view has moved on.
///
/// A place has three names: the cell of the tiled map (`TilePoint`), the server's tile point (`NewViewPoint`), and the
/// position in this node (`ViewPoint`).
class DynamicTiledMap : public TiledMap {
public:
    static constexpr Size tileSize{256, 144}, sceneSize{128384, 144144};
    static constexpr int columns = 501, rows = 2001;
    /// The cells of which the server tells in one answer.
    static constexpr int windowColumns = 13, windowRows = 50;

    static DynamicTiledMap* create(const std::string& file, Point centre);
    bool init(const std::string& file, Point centre);

    /// Turns the y axis over, in either direction.
    static Point exchangeGLToTile(Point position) { return {position.x, sceneSize.height - position.y}; }
    static Point getNewViewPointByTilePoint(Point cell);
    static Point getViewPointByNewViewPoint(Point point);
    static Point getViewPointByTilePoint(Point cell);
    /// (0, 0) for a position in no cell.
    static Point getTilePointByViewPoint(Point position);
    static Point getNewViewPointByViewPoint(Point position);
    static Point getTilePointByNewViewPoint(Point point);
    /// The same from and to the server's tile index.
    static Point positionOfTile(int index);
    static int indexOfCell(Point cell);

    using TiledMap::setPosition;
    void setPosition(Point position) override;
    void setScale(float scale) override;
    using TiledMap::setScale;
    /// Follows the middle of the view; true when it has gone so far that the server must be asked.
    bool isNeedUpdate();
    /// Asks for the tiles around a cell; around the window's own centre for a negative one.
    void updateDynamicMap(Point cell);
    Point getRequestCentre() const { return m_requestCentre; }

    bool isRequestSent = false;

protected:
    std::uint32_t gidBeyondEdge(const TiledMapLayer& layer, int column, int row) const override;

private:
    Point m_currentCentre, m_requestCentre;
};

/// Whether the point lies in the diamond around the centre; of two neighbours, only one owns their common side.
bool PtInPolygon(Point point, Point centre);

}
