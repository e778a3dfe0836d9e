#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"
#include "Classes/model/city/BuildingJob.h"
#include "Classes/model/city/TileInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

class FunBuildInfo;

/// What a second has changed on a building.
enum class Turn { Nothing, Ordered, Built, Raised, Demolished, Gone };

/// The player's buildings: what stands, what is being built, what it yields. The records are the global model's.
///
/// A job is booked here first and then asked of the server. When the server refuses, or the link ends before it answers,
/// costs, items and the building's state come back in the same frame.
class FunBuildController : public Object {
public:
    static FunBuildController* getInstance();
    static void purgeData();
    ~FunBuildController() override;

    // Look-ups, all in the order of ids
    /// An empty record when there is none.
    FunBuildInfo& getFunbuildById(int buildingId);
    int getMainCityLv() const;
    /// The id of the highest building of a type; 0 when there is none.
    int getMaxLvBuildByType(int type) const;
    /// −1 when there is none.
    int getMaxLvByBuildType(int type) const;
    /// Only buildings that stand count, also while they are upgraded.
    bool isExistBuildByTypeLv(int type, int level) const;
    int getBuildNumByType(int type) const;
    /// 0 for an empty plot.
    int getBuildIdByPos(int plot) const;
    static int getBuildKey(int type, int plot);
    /// The types that can stand on a plot: "type;type".
    static std::string getBuildByPos(int plot);
    /// The same types; those that are unlocked come first.
    std::string orderBuild(const std::string& types) const;
    /// Something that the city's people say; may be "".
    std::string getTalkTips() const;

    // What a job needs; the start functions keep to it
    BuildingJob constructionJob(int type) const;
    BuildingJob upgradeJob(int buildingId) const;
    BuildingJob landJob(int blockId) const;

    // Jobs. When one refuses, it tells the player why. With gold that pays the shortfall a job takes its time; with gold
    // alone it is bought whole.
    bool startOpenFunBuild(int type, int plot, int gold, bool goldPaysShortfall);
    bool startUpFunBuild(int buildingId, int gold, bool goldPaysShortfall);
    bool startDestroyBuild(int buildingId);
    /// Speeds a job up with an item, for gold or, without either, for free.
    bool costCD(int buildingId, const std::string& itemId, int gold, const Outcome& outcome = {});
    /// Tells the server that a job's time is up.
    bool startFinish(int buildingId);
    bool startOpenTile(int blockId, int gold);
    /// Asks for the building list, which brings what awaits the server into line.
    void getDataFromServer();
    /// A job went wrong: asks for the list, and again after each further request until it has come.
    void onCreateOrUpError();

    // The city's seconds, in FunBuildControllerTurns.cpp
    using ShowTurn = std::function<void(int buildingId, Turn)>;
    /// Moves every building on, and ends the jobs that are over. Level, power and output change here; pictures and hints are
    /// for `show`, which hears of each end before it is reported. At most one building goes in a second.
    void advance(const ShowTurn& show);
    bool completeUpOrCreate(int buildingId, bool isNew);
    /// False as long as the server has not agreed to the demolition.
    bool completeDestroy(int buildingId);
    /// What a new level brings elsewhere.
    void updateDataAboutBuild(int buildingId);
    /// The job is over: the record of the next level follows the present one.
    void clearUpBuildingInfo(int buildingId);
    void cancelBuildState(int buildingId);

    // Moving buildings: two plots are chosen, then confirmed
    void OpenMoveBuild();
    void SetMoveBuildPos(int plot);
    void CancelLastSetPos();
    void CancelMoveBuild();
    /// Spends a move item or, when none is held, the gold.
    void StartMoveBuild(int itemId, int gold);

    // Output, in FunBuildControllerOutput.cpp
    /// What a building holds now; capped: no more than its store takes.
    int getOutPut(int buildingId, bool capped) const;
    int getMaxOutPut(int buildingId) const;
    bool canShowOutPut(int buildingId) const;
    bool isFullOutPut(int buildingId) const;
    float getOutPutPerSecond(int buildingId) const;
    /// Seconds until the store is full.
    int getFullCostTime(int buildingId) const;
    /// The highest idle building of the type without a boost; 0 when there is none.
    int getCanBoostBuild(int type) const;
    /// More output for a day, paid with an item or, for item 0, in gold.
    void boostOutput(int buildingId, int itemId, Outcome outcome = {});
    void startBoost(int buildingId, double endTime);
    bool startGetFunBuildProduct(int buildingId, Outcome outcome = {});
    void updateAllOutPut();
    void updateResPreSed(float seconds);
    /// Grants so many seconds of production.
    void addOutPut(int seconds);
    /// Plans the notice that the stores are full; 0 reckons anew over all buildings.
    void updateHavestPush(int buildingId);

    // Animals before the city, in FunBuildControllerAnimals.cpp
    /// So many more as "bigMonster" and "smallMonster" say.
    void addAnimalData(Dictionary* answer);
    void postRefreashAnimal();
    void killAnimalByPos(int place);
    /// By place: 1 a big one, 0 a small one.
    std::map<int, int> animals;

    // The server's answers
    /// The whole list, at log-in and after each lost link. Posts "_msg_transition_finished", on which the city brings its
    /// buildings into line.
    void retDataFromServer(Dictionary* state);
    void retSetData(Dictionary* data);
    void initOpenTile(Array* plots);
    void endOpenFunBuild(Dictionary* answer, bool bought);
    void endUpFunBuild(Dictionary* answer, bool bought);
    void endDestroyBuild(Dictionary* answer);
    void EndMoveBuild(Dictionary* answer);
    /// The block is the answer's "id".
    void endOpenTile(Dictionary* answer);
    /// The answer to a speed-up by name, or its refusal.
    void retCostCD(Dictionary* answer);
    void endGetFunBuildProduct(Dictionary* resources);
    void resetBuildingResInfoAfterCollect(Dictionary* building);
    void refreshResTime(Dictionary* data);
    /// Makes the record of the next level of the building of type "itemId" on plot "pos"; none above the highest.
    void pushBuildQueue(const Dictionary* job);
    /// Takes a row of the table, with "itemId" and "pos" added, as that building's next level.
    void initSetUpBuildingInfo(Dictionary* row);
    /// The seconds that cost nothing follow the VIP status.
    void checkFreeTime(bool force);

    /// The rules' numbers, as the server sends them at log-in.
    struct Constants {
        int collectPercent = 0;             // of a full store, from which the collect sign shows
        int freeTime = 0;                   // seconds that speed-ups take off for nothing
        int ironLevel = 0, stoneLevel = 0;  // of the main building, from which these resources are offered
        int marchSoldiers = 0;
        int boostPercent = 0;
        int rentSeconds = 0, rentGold = 0;  // of one span of a builders' rent
    } constants;

    /// By resource code, with bonuses left out of the hourly and counted in the other.
    std::map<ResourceType, double> outputPerHour, outputPerSecond;
    double foodPerSecond = 0;  // what soldiers eat, below 0

    std::map<int, TileInfo> tiles;        // by plot
    std::map<int, BigTileInfo> bigTiles;  // by id

    // What screens leave here for one another until log-out
    struct {
        float scale = 1;
        int x = 99999, y = 99999;  // nowhere yet
    } cityView;
    bool hasEnteredCity = false;
    int focusType = 0;      // a type of building that the city is to show
    int listArgument = 0;   // of the build list
    bool isMoving = false;  // the player chooses plots for a move
    std::vector<int> movePlots;
    /// A job that takes its time has been asked for; the city's scaffold clears it.
    bool isJobRequested = false;
    /// Changes by resource code that the HUD has not shown yet.
    int resourceChanges[4] = {};

    struct SoldierPath {
        std::vector<Point> points;
        std::vector<int> timings;
    };
    /// How soldiers leave a building, by plot.
    static const SoldierPath& soldierPath(int plot);
    /// Where the squares of soldiers stand.
    static const std::vector<Point>& soldierSquares();

private:
    FunBuildController();
    /// False when the building is gone.
    bool advance(int buildingId, FunBuildInfo& building, const ShowTurn& show);
    void complete(int buildingId, bool isNew, bool isTimeUp, const ShowTurn& show);
    /// Tells the player why not.
    bool mayStart(const BuildingJob& job, int gold) const;
    void strengthenWall(const FunBuildInfo& wall);
    void askForOwedList();
    void onMoveEnded();
    void eat();
    void carryStone();
    /// As the server has it; its queue tells whether a job runs.
    void takeRecord(int buildingId, Dictionary* data);

    std::map<int, std::vector<std::string>> m_talkTips;  // by type
    double m_eaten = 0;                                  // parts of a unit of food
    int m_ticks = 0;
    int m_fullNoticeTime = 0;
    bool m_isListOwed = false;
    Ref<FunBuildInfo> m_noBuilding;  // what an unknown id gives
};

inline FunBuildController* buildings() { return FunBuildController::getInstance(); }

}
