#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/world/MarchInfo.h"

namespace game {

/// A battle on the map with a fixed time; 0 is the war for the throne.
struct WorldActivityInfo {
    int open = 0, start = 0, end = 0;
    int state = 0;  // 2 announced, 3 begun
};

/// A tile that the player keeps under a name.
struct FavoriteTile {
    Point point;
    std::string name;
    int type = 0;  // 1 favourite, 2 friend, 3 target of an attack
    int serverId = 0, createTime = 0;
};

/// A kingdom on the map of kingdoms.
struct ServerListInfo {
    int id = 0;
    std::string name;
    bool hot = false;
};

/// What the player knows of the world map. The map has 1001 × 2001 tiles; servers and marches name a tile by its index,
/// x + y × 1001, and 0 is no tile.
class WorldController : public Object {
public:
    static WorldController* getInstance();
    static void purgeData();

    // The clock of marches and tiles, in whole seconds
    double getTime() const;
    void resetTime(double serverTime);
    bool isClockSet() const { return m_isClockSet; }

    // Tiles
    static constexpr int mapWidth = 1001, mapHeight = 2001;
    /// 0 for points off the map.
    static int getIndexByPoint(Point tile);
    /// (1, 1) for what is no index.
    static Point getPointByIndex(unsigned index);
    static double getFavoriteKey(int index, int serverId) { return index + serverId * 10000000.0; }
    static void getFourTilePointByCityPos(Point city, Point& a, Point& b, Point& c, Point& d);

    // The middle of the map
    static bool isInRelicRect(Point tile);
    /// Where beginners may not settle.
    static bool isInFresherForbidenArea(int index);
    /// Whether the way between two tiles leads over the black land, and where it enters and leaves it.
    static int CheckInBlackLand(int from, int to, int& enter, int& leave);
    /// Where two lines cross, and whether both segments reach that far.
    static bool get2LineCross(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y);

    // Ways over the map, in its view points
    /// A march's way, broken where it enters and leaves the relic area.
    static std::vector<Point> getCrossPointAtRelicGround(Point from, Point to);
    /// Where a march that comes from afar meets what stands on its target, so many tiles wide; (−1, −1) for nowhere.
    static Point getCrossPointAtCity(Point from, Point target, float size);

    /// In tiles.
    static double getDistance(Point a, Point b, bool isLargeA, bool isLargeB, bool isThrone);
    double getDistance(Point tile, bool, bool) const { return getDistance(cityPoint, tile, false, false, false); }

    // The player's marches
    int getCurrentMarchCount() const;
    static int getMaxMarchCount();

    /// Asks for the soldiers that have come home.
    void updateTroop();

    std::map<std::string, MarchInfo> marches;  // by id
    /// Adds the marches or changes them.
    void initMarchInfo(const Array* rows);
    /// Once a second: marches that have come home go.
    void endMarches(float = 0);

    // The server's news
    /// Adds to the favourites, or changes them.
    void onFavoriteInfoCallback(const Array* tiles);
    void parseServerList(const Dictionary* answer);
    void onTroopBack(Object* answer);
    void resetStaime(int points, double time);

    std::map<int, WorldActivityInfo> activities;
    std::map<double, FavoriteTile> favorites;  // by getFavoriteKey
    std::vector<ServerListInfo> kingdoms;

    Point cityPoint{-1, -1};  // of the player's city; −1 without a place on the map
    int monsterLevel = 0;
    int stamina = 0;
    double lastStaminaTime = 0;

private:
    double m_clockOffset = 0;
    bool m_isClockSet = false;
};

}
