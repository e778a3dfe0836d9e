#pragma once

#include <string>

/// Buildings, land and the queues of the city. Building ids are the texts that the model keeps; a job that finds no free
/// queue is sent with the queue id that the queue controller gives for "none".
namespace game::request {

/// A job that runs its time costs gold only for missing resources; one finished at once costs its instant price.
enum class Finish { InTime, AtOnce };

void placeBuilding(int buildingType, int plot, int gold, int queueId, Finish finish);
void upgradeBuilding(const std::string& buildingId, int plot, int gold, int queueId, Finish finish);
/// A build or upgrade has run its time. `queueId` 0: no queue held the job.
void reportBuilt(const std::string& buildingId, int buildingKey, int plot, int queueId);
void demolishBuilding(const std::string& buildingId, int plot, int queueId);
/// Spends a building-move item, or the gold when there is none.
void moveBuilding(const std::string& buildingId, int newPlot, int gold);
/// Every building of the city, with the player's gold and resources.
void allBuildings();

void collectOutput(const std::string& buildingId);
void boostOutputForGold(const std::string& buildingId, int gold);
void boostOutputWithItem(const std::string& buildingId, int itemId);
/// `gold` 0: paid with resources.
void unlockTile(int tileId, int gold);

void rentQueue(int queueId);
void cancelQueue(int queueId);
/// `itemId` is what the caller holds for the queue, "" for nothing.
void speedUpForFree(int queueId, const std::string& itemId = "");
void speedUpWithItem(int queueId, const std::string& itemId);
void speedUpForGold(int queueId, int gold, const std::string& itemId = "");
void askAllianceForHelp(int queueId, int queueType, int itemId);

/// The state of the resource wishes, and one wish for `amount` of a resource (0 wood, 1 food, 2 iron, 3 silver, 4 steel).
void wishes();
void makeWish(int resource, int amount, int gold);

/// Nothing is sent for an empty step.
void saveTutorialStep(const std::string& step);

}
