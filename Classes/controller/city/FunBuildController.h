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

/// Event that `FunBuildController::advance` reports for a building.
enum class Turn { Nothing, Ordered, Built, Raised, Demolished, Gone };

/// Controller of the player's buildings, their jobs and their output. The building records are in the global model.
///
/// Each job is first applied to the client's model and then requested from the server. If the server refuses, or the connection ends
/// before its answer, the costs, the items and the building's state are restored in the same frame.
class FunBuildController : public Object {
public:
    static FunBuildController* getInstance();
    static void purgeData();
    ~FunBuildController() override;

    // Look-ups. If several buildings fit equally well, the one with the lowest id is found.
    /// Returns the record of a building; an empty record if there is no building with this id.
    FunBuildInfo& getFunbuildById(int buildingId);
    int getMainCityLv() const;
    /// Returns the castle's level that unlocks a resource; 0 if it is never locked.
    int levelFor(ResourceType resource) const;
    bool isUnlocked(ResourceType resource) const { return getMainCityLv() >= levelFor(resource); }
    /// Returns the id of the type's building with the highest level; 0 if there is none.
    int getMaxLvBuildByType(int type) const;
    /// Returns the highest level among the type's buildings; −1 if there is none.
    int getMaxLvByBuildType(int type) const;
    /// Whether a finished building of the type has at least this level. Buildings count also while they are being upgraded.
    bool isExistBuildByTypeLv(int type, int level) const;
    int getBuildNumByType(int type) const;
    /// Returns the id of the building on a plot; 0 if the plot is empty.
    int getBuildIdByPos(int plot) const;
    static int getBuildKey(int type, int plot);
    /// Returns the types of buildings that fit on a plot: "type;type".
    static std::string getBuildByPos(int plot);
    /// Sorts a list of building types, "type;type", so that the unlocked ones come first.
    std::string orderBuild(const std::string& types) const;
    /// Returns a random tip of the adviser that fits the state of the city; may be "".
    std::string getTalkTips() const;

    // Costs and requirements of a job. The functions that start a job check them again.
    BuildingJob constructionJob(int type) const;
    BuildingJob upgradeJob(int buildingId) const;
    BuildingJob landJob(int blockId) const;

    // Jobs. The functions return false if the job cannot start, and tell the player which cost or requirement is not met. With `gold`, the
    // job is done at once; with `goldPaysShortfall`, the gold only replaces missing resources, and the job takes its usual time.
    bool startOpenFunBuild(int type, int plot, int gold, bool goldPaysShortfall);
    bool startUpFunBuild(int buildingId, int gold, bool goldPaysShortfall);
    bool startDestroyBuild(int buildingId);
    /// Finishes a job for gold or, if `gold` is 0, for free. An item, which no caller passes, would only shorten the job.
    bool costCD(int buildingId, const std::string& itemId, int gold, const Outcome& outcome = {});
    /// Reports to the server that a job's time is up.
    bool startFinish(int buildingId);
    bool startOpenTile(int blockId, int gold);
    /// Requests the building list, which corrects the buildings that are marked `awaitingServer`.
    void getDataFromServer();
    /// Requests the building list. Until the list has arrived, each new job requests it again.
    void onCreateOrUpError();

    // Progress of the jobs, in FunBuildControllerTurns.cpp
    using ShowTurn = std::function<void(int buildingId, Turn)>;
    /// Called once per second while the city or the world map is shown. Completes the jobs whose time is up and reports them to the server.
    /// Runs `show` to update the buildings' nodes. Stops after removing a building: the next call continues with the others.
    void advance(const ShowTurn& show);
    bool completeUpOrCreate(int buildingId, bool isNew);
    /// Tells the player that the construction of the building, or its upgrade to the present level, is finished.
    static void hintDone(const FunBuildInfo& building);
    /// Subtracts the power of a demolished building. Returns false as long as the server has not confirmed the demolition.
    bool completeDestroy(int buildingId);
    /// Updates what depends on a building's new level, such as the HUD, the tutorial and the output.
    void updateDataAboutBuild(int buildingId);
    /// Updates the stored record of the building's next level.
    void clearUpBuildingInfo(int buildingId);
    void cancelBuildState(int buildingId);

    // Moving buildings. The player chooses a building and another plot, then confirms. If that plot has a building, both change places.
    void OpenMoveBuild();
    void SetMoveBuildPos(int plot);
    void CancelLastSetPos();
    void CancelMoveBuild();
    /// Requests the move. It costs a move item or, if the player has none, the gold.
    void StartMoveBuild(int itemId, int gold);

    // Output, in FunBuildControllerOutput.cpp
    /// Returns the output that a building holds. `capped` limits it to the building's capacity.
    int getOutPut(int buildingId, bool capped) const;
    int getMaxOutPut(int buildingId) const;
    bool canShowOutPut(int buildingId) const;
    bool isFullOutPut(int buildingId) const;
    float getOutPutPerSecond(int buildingId) const;
    /// Returns the seconds until the building's store is full without a boost.
    int getFullCostTime(int buildingId) const;
    /// Returns the id of the type's idle building with the highest level and no boost; 0 if there is none.
    int getCanBoostBuild(int type) const;
    /// Boosts a building's output for a day. Costs an item or, if `itemId` is 0, gold.
    void boostOutput(int buildingId, int itemId, Outcome outcome = {});
    void startBoost(int buildingId, double endTime);
    bool startGetFunBuildProduct(int buildingId, Outcome outcome = {});
    void updateAllOutPut();
    void updateResPreSed(float seconds);
    /// Adds the output of this many seconds to the player's resources. Unused in the game.
    void addOutPut(int seconds);
    /// Schedules the device notification about full stores for the time when the last store is full. Every caller passes 0; for another
    /// `buildingId`, checks only this building's store, and may only postpone the notification.
    void updateHavestPush(int buildingId);

    // Animals outside the city, in FunBuildControllerAnimals.cpp. Unused in the game.
    /// Adds as many big and small animals as "bigMonster" and "smallMonster" say.
    void addAnimalData(Dictionary* answer);
    void postRefreashAnimal();
    void killAnimalByPos(int place);
    /// Size by place: 1 for a big animal, 0 for a small one.
    std::map<int, int> animals;

    // The server's answers
    /// Updates all buildings from the log-in data.
    void retDataFromServer(Dictionary* state);
    void retSetData(Dictionary* data);
    void initOpenTile(Array* plots);
    void endOpenFunBuild(Dictionary* answer, bool bought);
    void endUpFunBuild(Dictionary* answer, bool bought);
    void endDestroyBuild(Dictionary* answer);
    void EndMoveBuild(Dictionary* answer);
    /// Handles the answer to the opening of a block of land. Its "id" is the id of the block.
    void endOpenTile(Dictionary* answer);
    /// Handles the answer to a speed-up. Unused in the game.
    void retCostCD(Dictionary* answer);
    void endGetFunBuildProduct(Dictionary* resources);
    void resetBuildingResInfoAfterCollect(Dictionary* building);
    void refreshResTime(Dictionary* data);
    /// Stores the record of the next level of the building of type "itemId" on plot "pos". Does nothing if the building has the highest
    /// level.
    void pushBuildQueue(const Dictionary* job);
    /// Stores a table row, to which "itemId" and "pos" were added, as the record of that building's next level.
    void initSetUpBuildingInfo(Dictionary* row);
    /// Updates the number of seconds that the player may skip for free, which depends on the VIP status. With `force`, also applies a
    /// change of the VIP level.
    void checkFreeTime(bool force);

    /// Constants of the game's rules, sent by the server at log-in.
    struct Constants {
        int collectPercent = 0;             // percentage of a full store at which the collect sign appears
        int freeTime = 0;                   // seconds that the player may skip for free
        int ironLevel = 0, stoneLevel = 0;  // levels of the castle at which these resources are unlocked
        int marchSoldiers = 0;
        int boostPercent = 0;
        int rentSeconds = 0, rentGold = 0;  // length and price of one period for which builders are rented
    } constants;

    /// Output of the city by resource: per hour without bonuses, per second with them.
    std::map<ResourceType, double> outputPerHour, outputPerSecond;
    double foodPerSecond = 0;  // consumption of the soldiers, a negative number

    std::map<int, TileInfo> tiles;        // plots of the city, by their number
    std::map<int, BigTileInfo> bigTiles;  // blocks of land outside the wall, by id

    // State that screens share until log-out
    struct {
        float scale = 1;
        int x = 99999, y = 99999;  // last position of the city's view; 99999 if there is none yet
    } cityView;
    bool hasEnteredCity = false;
    int focusType = 0;      // type of the building that the city shows next; 0 for none
    int listArgument = 0;   // index of the last selected entry in the build list
    bool isMoving = false;  // the player chooses plots for a move
    std::vector<int> movePlots;
    /// True if a job has just been requested and the city has not shown its scaffold yet. Jobs that are done at once do not count.
    bool isJobRequested = false;
    /// Changes that the HUD has not shown yet, by resource code. Only the food that soldiers eat is counted.
    int resourceChanges[4] = {};

    struct SoldierPath {
        std::vector<Point> points;
        std::vector<int> timings;
    };
    /// Returns the path on which soldiers leave the building on this plot. Unused in the game.
    static const SoldierPath& soldierPath(int plot);
    /// Returns the positions of the soldiers' formations in the city.
    static const std::vector<Point>& soldierSquares();

private:
    FunBuildController();
    /// Moves one building to its next state. Returns false if the building was removed.
    bool advance(int buildingId, FunBuildInfo& building, const ShowTurn& show);
    void complete(int buildingId, bool isNew, bool isTimeUp, const ShowTurn& show);
    void advanceOnMap();
    /// Whether the job may start. If not, tells the player why.
    bool mayStart(const BuildingJob& job, int gold, bool goldPaysShortfall) const;
    void strengthenWall(const FunBuildInfo& wall);
    void requestBuildingsIfNeeded();
    void onMoveEnded();
    void correctAfterPause() const;
    /// Returns the number of seconds for which the soldiers have not eaten yet. It can be more than 1 after the device has slept.
    int secondsToFeed();
    void consumeFood(int seconds);
    void carryStone();
    /// Replaces a building's record with the server's data. The end time of a job comes from the building's queue or, without one, from
    /// `data`.
    void takeRecord(int buildingId, Dictionary* data);

    std::map<int, std::vector<std::string>> m_talkTips;  // the adviser's tips, by type
    double m_eaten = 0;                                  // consumed food that is not subtracted yet, between −1 and 0
    int m_lastMeal = 0, m_knownNews = -1;
    int m_quietSeconds = 0;  // since the HUD was last updated because of food
    int m_fullNoticeTime = 0;
    bool m_isListOwed = false;
    Ref<FunBuildInfo> m_noBuilding;  // record that `getFunbuildById` returns for an unknown id
};

inline FunBuildController* buildings() { return FunBuildController::getInstance(); }

}
