#pragma once

#include <map>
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

/// What the player knows of the world map. The map has 1001 × 2001 tiles; servers and marches name a tile by its index,
/// x + y × 1001, and 0 is no tile. Everything here belongs to the main thread.
class WorldController : public Object {
public:
    static WorldController* getInstance();
    static void purgeData();
    /// Forgets what only the open map needs.
    void purge();
    /// What happened meanwhile has been missed, so an open map asks anew, unless it is to be kept. The player's own marches go on
    /// until the server's list says otherwise: off the map nobody asks for them, and whoever comes home has soldiers to bring.
    void doWhenBackToGame(const Array* marchRows, bool keepScene);
    void update(float seconds);

    // The clock of marches and tiles, in whole seconds
    double getTime() const;
    void resetTime(double serverTime);
    bool isClockSet() const { return m_isClockSet; }

    // Tiles
    static constexpr int mapWidth = ways::mapWidth, mapHeight = ways::mapHeight;
    static constexpr int throneIndex = 501 + 1000 * mapWidth;
    /// The ground; null while nobody looks at the world.
    static const TiledMap* getMap();
    static bool isIndex(unsigned index) { return ways::isIndex(index); }
    /// 0 for points off the map.
    static int getIndexByPoint(Point tile);
    /// (1, 1) for what is no index.
    static Point getPointByIndex(unsigned index);
    static double getFavoriteKey(int index, int serverId) { return index + serverId * 10000000.0; }
    static void getFourTilePointByCityPos(Point city, Point& a, Point& b, Point& c, Point& d);
    static bool isFourGrid(WorldCityType type) { return type == CityTile; }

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
    /// Where a march meets what stands on its target, so many tiles wide (0: as wide as that is); (−1, −1) for nowhere.
    static Point getCrossPointAtCity(const MarchInfo& march, float size);
    /// 0 to 7, counted from the right towards the top.
    static int getArmyDirectionByInfo(const MarchInfo& march);

    // Distances, in tiles
    static double getDistance(Point a, Point b, bool isLargeA, bool isLargeB, bool isThrone);
    static double getDistance(const WorldCityInfo& a, const WorldCityInfo& b);
    /// From the player's city.
    double getDistance(Point tile, bool, bool) const { return getDistance(cityPoint, tile, false, false, false); }
    double getDistance(const WorldCityInfo& tile) const;

    // What stands on tiles
    /// Null for a tile that nobody has told of.
    WorldCityInfo* findTile(int index);
    /// Such a tile becomes known as empty land.
    WorldCityInfo& tileAt(int index);
    static PlayerTileInfo::Relation relationTo(const std::string& name, const std::string& allianceId);
    bool isCityCanSettle(Point city);
    static bool isSelfThrone(const WorldCityInfo& tile);
    static bool isSelfTrebuchet(const WorldCityInfo& tile);
    static void sendTileDetailReq(int index, const Outcome& outcome);
    /// The player's city stands on this tile now.
    void onCityMoved(int index);

    // Marches
    MarchInfo* findMarch(const std::string& uuid);
    /// Adds the marches or changes them.
    void initMarchInfo(const Array* rows);
    /// The server's whole list of the player's marches: those that it lacks are over. True when there were any. What the tutorial
    /// shows stays, unless it is to go too.
    bool replaceOwnMarches(const Array* rows, bool endsTutorial = false);
    void removeOwnMarches();
    void removeOthersMarches();
    int getMarchTag() { return m_nextMarchTag++; }
    /// Without the tutorial's, which hold no place.
    int getCurrentMarchCount() const;
    static int getMaxMarchCount();
    /// Turns a march home whose next leg is certain. True when it has come home and is to be forgotten.
    bool checkOverTimeMarch(MarchInfo& march, float seconds);
    /// The march no longer holds the tile where it stood.
    void leaveStation(const std::string& uuid);
    static void removeAllQueue();
    static bool isHasMonsterAttackMarch() { return false; }
    /// The soldiers whom the tutorial shows coming home.
    void addGuideData();
    void addTestData();

    // Setting out
    /// Opens the set-up of a march, unless all marches are out. Type −1 leaves the kind to the target.
    void openMarchDeploy(unsigned target, unsigned haveOwner, int limit = -1, int marchType = -1, int waitIndex = -1,
                         const std::string& teamId = "", int extra = 0);
    void showMarchAlert(int count);
    /// The next research that allows one more march; 0 when all are done.
    static int scienceForMoreMarches();
    void startVIPGuide();
    /// For the request that sends a march out. Takes the stamina; when nobody sets out, it comes back, and so do the soldiers.
    Outcome settingOut(Outcome outcome, int staminaCost = 0);
    /// Seconds for one straight line.
    static double getMarchTime(double distance, WorldCityType target, MarchMethodType method, float factor);
    double getMarchTime(int from, int to, WorldCityType target, MarchMethodType method, bool isLarge, bool isThrone);
    double getMarchTime(const MarchInfo& march);

    // Coming home
    /// Asks for the soldiers that have come home.
    void updateTroop(const std::string& uuid);
    void onTroopBack(Object* answer);

    // Stamina
    bool canAttackMonster() const;
    static int getStatmineIntervalTime();
    void resetStaime(int points, double time);
    void autoAddStamine();
    // Favourites
    void initFavoriteInfo();
    /// Adds to the favourites, or changes them.
    void onFavoriteInfoCallback(const Array* rows);
    bool isInFavorite(const WorldCityInfo& tile, int serverId) const;

    // Kingdoms and the war for the throne
    static void getServerList();
    void parseServerList(const Dictionary* answer);
    int getKingActivityState(int open, int start, int end) const;
    int getKingActivityStateByType(WorldActivityType type) const;
    void updateWorldActivityTime(WorldActivityType type, int open, int start, int end);
    void updateWorldActivityTime(WorldActivityType type, const Dictionary* times);

    static void sendClientPushRequest(ClientWorldPushType type);
    void addMonsetResearchInfo(const Dictionary* row, bool notify);

    std::map<unsigned, WorldCityInfo> tiles;        // by index
    std::map<std::string, PlayerTileInfo> players;  // by name
    std::map<std::string, MarchInfo> marches;       // by id
    /// Tile → the player's march that stands there.
    std::map<unsigned, std::string> stationedMarches;
    std::map<double, FavoriteTile> favorites;  // by getFavoriteKey
    bool areFavoritesKnown = false;
    std::vector<ServerListInfo> kingdoms;
    std::map<int, WorldActivityInfo> activities;

    Point cityPoint{-1, -1};  // of the player's city; −1 without a place on the map
    int monsterLevel = 0;     // the highest that the player has beaten
    int stamina = -1;
    double lastStaminaTime = -1;

    // Exploring a monster's lair
    Ref<Array> monsterSearchResults;

    // Set by the map
    bool isWorldShown = false;
    bool hasTilesArrived = false;
    float currentZoom = 1;

    // What other screens want the map to do once it shows
    int pendingTargetTile = -1, pendingFreshResourceTile = -1;
    std::string pendingMarchUuid;
    bool isFirstVisit = false;

    // Kept for the screens of the map
    bool allianceWarDirty = false;
    int territoryValue = 0;  // a constant of the server
    /// The coordinates that were typed last.
    int typedX = -1, typedY = -1;

private:
    WorldController();
    void initCityInfo();
    void updateMarches(float seconds);
    bool followsItsRally(const MarchInfo& march);
    /// The server may list a march for a while after it has come home here.
    bool isHomeAlready(const Dictionary& row) const;
    void joinRalliesUnderWay();
    void turnHome(MarchInfo& march, double time);
    void comeHome(const MarchInfo& march);
    /// Takes the march off the map, out of the tables and off the list of queues.
    void forgetMarch(std::string uuid);
    void watchThrone();

    double m_clockOffset = 0;
    bool m_isClockSet = false;
    bool m_isFirstActivityCheck = true;
    int m_nextMarchTag = 1;
    std::set<std::string> m_homecomers;  // the marches that have come home
};

inline WorldController* world() { return WorldController::getInstance(); }

}
