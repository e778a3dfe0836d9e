#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/model/world/ways.h"
#include "Classes/net/Outcome.h"

namespace engine {
class TiledMap;
}

namespace game {

namespace request {
struct March;
}

/// The client's data about the world map. A tile is two coordinates wide and high. Servers refer to a tile by its index, x + y × 1001; 0
/// means no tile. Use this class only on the main thread.
class WorldController : public Object {
public:
    static WorldController* getInstance();
    static void purgeData();
    /// Clears what is needed only while the map is open.
    void purge();
    /// Called when the game may have missed pushes: requests the data of an open map again. `marchRows` replaces the player's
    /// marches; null keeps them. No caller sets `keepScene`.
    void doWhenBackToGame(const Array* marchRows, bool keepScene);
    void update(float seconds);

    // The clock of marches and tiles, in whole seconds
    double getTime() const;
    void resetTime(double serverTime);
    bool isClockSet() const { return m_isClockSet; }
    /// Sets this clock and the game's clock forward to `begun`, the time at which the server began something, if they are `leastLag` to
    /// `mostLag` seconds behind. Never sets them back, because the server's message may be late.
    void catchUp(int begun, int leastLag);
    static constexpr int mostLag = 49;

    // Tiles
    static constexpr int mapWidth = ways::mapWidth, mapHeight = ways::mapHeight;
    static constexpr int throneIndex = ways::throneIndex;
    /// Returns the tiled map; null while the world map is closed.
    static const TiledMap* getMap();
    static bool isIndex(unsigned index) { return ways::isIndex(index); }
    /// Returns the index of a tile; 0 for points outside the map.
    static int getIndexByPoint(Point tile);
    /// Returns the position of a tile; (1, 1) for an invalid index.
    static Point getPointByIndex(unsigned index);
    static double getFavoriteKey(int index, int serverId) { return index + serverId * 10000000.0; }
    static void getFourTilePointByCityPos(Point city, Point& a, Point& b, Point& c, Point& d);
    static bool isFourGrid(WorldCityType type) { return type == CityTile; }

    // The middle of the map
    static bool isInRelicRect(Point tile);
    /// Returns whether the tile is in the central area where beginners may not settle.
    static bool isInFresherForbidenArea(int index);
    /// Unused in the game, which calls `ways::crossBlackLand`.
    static int CheckInBlackLand(int from, int to, int& enter, int& leave);
    /// Calculates the intersection of two lines. Unused in the game.
    static bool get2LineCross(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y);

    // Paths across the map, in coordinates of the map view
    /// Returns the path of a march, with a point added where it enters and leaves the relic area.
    static std::vector<Point> getCrossPointAtRelicGround(Point from, Point to);
    /// Returns the point where a march crosses the edge of its target, or (−1, −1) if there is none. `size` is the distance from the
    /// target's centre to its corners, in widths of a tile; 0 or less uses that of a city or of the throne.
    static Point getCrossPointAtCity(const MarchInfo& march, float size);
    /// Returns the march's direction on the screen. Unused in the game.
    static int getArmyDirectionByInfo(const MarchInfo& march);

    // Distances, in coordinates
    static double getDistance(Point a, Point b, bool isLargeA, bool isLargeB, bool isThrone);
    static double getDistance(const WorldCityInfo& a, const WorldCityInfo& b);
    /// Returns the distance from the player's city.
    double getDistance(Point tile, bool, bool) const { return getDistance(cityPoint, tile, false, false, false); }
    double getDistance(const WorldCityInfo& tile) const;

    // Tile contents
    /// Returns the data of a tile; null if the client has none.
    WorldCityInfo* findTile(int index);
    /// Returns the tile; adds it as empty land if it is unknown.
    WorldCityInfo& tileAt(int index);
    static PlayerTileInfo::Relation relationTo(const std::string& name, const std::string& allianceId);
    bool isCityCanSettle(Point city);
    static bool isSelfThrone(const WorldCityInfo& tile);
    static bool isSelfTrebuchet(const WorldCityInfo& tile);
    static void sendTileDetailReq(int index, const Outcome& outcome);
    /// Updates the client after the player's city has moved to this tile.
    void onCityMoved(int index);

    // Marches
    MarchInfo* findMarch(const std::string& uuid);
    /// Returns the player's march that stays on this tile; null if there is none. Marches that wait for their rally to start do not count.
    const MarchInfo* findStationed(int tile) const;
    /// Adds or updates the marches.
    void initMarchInfo(const Array* rows);
    /// Replaces the player's marches by the server's complete list, and returns whether any march was removed. The tutorial's marches stay,
    /// unless `endsTutorial`.
    bool replaceOwnMarches(const Array* rows, bool endsTutorial = false);
    void removeOwnMarches();
    void removeOthersMarches();
    int getMarchTag() { return m_nextMarchTag++; }
    /// Returns the number of the player's marches that count towards the limit; the tutorial's do not.
    int getCurrentMarchCount() const;
    static int getMaxMarchCount();
    /// Updates a march whose time is up, for example by turning it home. Returns true when the march is home and has to be removed.
    bool checkOverTimeMarch(MarchInfo& march, float seconds);
    static void removeAllQueue();
    static bool isHasMonsterAttackMarch() { return false; }
    /// Adds returning marches, for a tutorial step that the present table lacks.
    void addGuideData();
    void addTestData();

    // Sending marches
    /// Opens the march screen, or an alert if the player has reached the march limit. With `marchType` −1, the target determines the type.
    void openMarchDeploy(unsigned target, unsigned haveOwner, int limit = -1, int marchType = -1, int waitIndex = -1,
                         const std::string& teamId = "", int extra = 0);
    void showMarchAlert(int count);
    /// Returns the id of the next research that allows one more march; 0 if all are complete.
    static int scienceForMoreMarches();
    void startVIPGuide();
    /// Extends the outcome of a request that sends a march. Deducts the stamina at once and returns it if the request fails; removes the
    /// soldiers from the city only when the request succeeds.
    Outcome outcomeOfMarch(Outcome outcome, int staminaCost = 0);
    /// Call this when a page sends an order for a march and stays open until the answer. The returned function returns whether the march
    /// has set out. If the connection ends before the answer, only this shows after the log-in that the order must not be sent again.
    std::function<bool()> watchFor(const request::March& order) const;
    /// Returns how many seconds a march needs for a straight line of this length.
    static double getMarchTime(double distance, WorldCityType target, MarchMethodType method, float factor);
    double getMarchTime(int from, int to, WorldCityType target, MarchMethodType method, bool isLarge, bool isThrone);
    double getMarchTime(const MarchInfo& march);

    // Returning home
    /// Requests how many soldiers and resources the player has now.
    void updateTroop(const std::string& uuid);
    void onTroopBack(Object* answer);

    // Stamina
    bool canAttackMonster() const;
    static int getStatmineIntervalTime();
    void resetStaime(int points, double time);
    void autoAddStamine();
    // Favourites
    void initFavoriteInfo();
    /// Adds or updates favourites.
    void onFavoriteInfoCallback(const Array* rows);
    bool isInFavorite(const WorldCityInfo& tile, int serverId) const;

    // Kingdoms and the war for the throne
    static void getServerList();
    void parseServerList(const Dictionary* answer);
    /// Returns the war for the throne in the kingdom on view; empty while its times are unknown.
    std::optional<WorldActivityInfo> getThroneWar() const;
    /// Returns the present state of that war.
    int getThroneWarState() const;
    int getKingActivityState(int open, int start, int end) const;
    int getKingActivityStateByType(WorldActivityType type) const;
    void updateWorldActivityTime(WorldActivityType type, int open, int start, int end);
    void updateWorldActivityTime(WorldActivityType type, const Dictionary* times);

    static void sendClientPushRequest(ClientWorldPushType type);
    void addMonsetResearchInfo(const Dictionary* row, bool notify);

    std::map<unsigned, WorldCityInfo> tiles;        // the tiles that the client knows, by index
    std::map<std::string, PlayerTileInfo> players;  // owners of cities and soldiers on the map, by name
    std::map<std::string, MarchInfo> marches;       // marches on the map, by id
    std::map<double, FavoriteTile> favorites;       // saved places, by the key that getFavoriteKey returns
    bool areFavoritesKnown = false;
    std::vector<ServerListInfo> kingdoms;
    std::map<int, WorldActivityInfo> activities;

    Point cityPoint{-1, -1};  // position of the player's city; −1 if the city is not on the map
    int monsterLevel = 0;     // the highest monster level that the player has beaten
    int stamina = -1;
    double lastStaminaTime = -1;

    // Exploring a monster's lair
    Ref<Array> monsterSearchResults;

    // Set by the map view
    bool isWorldShown = false;
    bool hasTilesArrived = false;
    float currentZoom = 1;

    // Targets that other screens set for the map to show when it opens
    int pendingTargetTile = -1, pendingFreshResourceTile = -1;
    std::string pendingMarchUuid;
    bool isFirstVisit = false;

    // State of the map's screens
    bool allianceWarDirty = false;
    int territoryValue = 0;  // "k3" of the server's constants for alliance territories; not used at present
    /// The coordinates that the player entered last.
    int typedX = -1, typedY = -1;

private:
    WorldController();
    void initCityInfo();
    void updateMarches(float seconds);
    bool followsItsRally(const MarchInfo& march);
    /// Returns whether the march is already home on the client. The server may still list such a march for a while.
    bool isHomeAlready(const Dictionary& row) const;
    void joinRalliesUnderWay();
    void turnHome(MarchInfo& march, double time);
    void comeHome(const MarchInfo& march);
    /// Removes the march from the map view and from `marches`, and removes its queue.
    void forgetMarch(std::string uuid);
    void watchThrone();

    double m_clockOffset = 0;
    bool m_isClockSet = false;
    bool m_isFirstActivityCheck = true;
    int m_nextMarchTag = 1;
    std::set<std::string> m_homecomers;  // ids of the marches that have returned home
};

inline WorldController* world() { return WorldController::getInstance(); }

}
