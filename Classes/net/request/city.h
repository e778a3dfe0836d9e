#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Buildings, land and the queues of the city. Building ids are the texts that the model keeps; a job that finds no free
/// queue is sent with the queue id that the queue controller gives for "none".
namespace game::request {

/// A job that runs its time costs gold only for missing resources; one finished at once costs its instant price.
enum class Finish { InTime, AtOnce };

void placeBuilding(int buildingType, int plot, int gold, int queueId, Finish finish, const Outcome& outcome = {});
void upgradeBuilding(const std::string& buildingId, int plot, int gold, int queueId, Finish finish, const Outcome& outcome = {});
/// A build or upgrade has run its time. `queueId` 0: no queue held the job.
void reportBuilt(const std::string& buildingId, int buildingKey, int plot, int queueId, const Outcome& outcome = {});
void demolishBuilding(const std::string& buildingId, int plot, int queueId, const Outcome& outcome = {});
/// Spends a building-move item, or the gold when there is none.
void moveBuilding(const std::string& buildingId, int newPlot, int itemId, int gold, const Outcome& outcome = {});
/// Every building of the city, with the player's gold and resources.
void allBuildings(const Outcome& outcome = {});

void collectOutput(const std::string& buildingId, const Outcome& outcome = {});
void boostOutputForGold(const std::string& buildingId, int gold, const Outcome& outcome = {});
void boostOutputWithItem(const std::string& buildingId, int itemId, const Outcome& outcome = {});
/// `gold` 0: paid with resources.
void unlockTile(int tileId, int gold, const Outcome& outcome = {});

void rentQueue(int queueId, const Outcome& outcome = {});
void cancelQueue(int queueId, const Outcome& outcome = {});
/// `itemId` is what the caller holds for the queue, "" for nothing.
void speedUpForFree(int queueId, const std::string& itemId = "", const Outcome& outcome = {});
void speedUpWithItem(int queueId, const std::string& itemId, const Outcome& outcome = {});
void speedUpForGold(int queueId, int gold, const std::string& itemId = "", const Outcome& outcome = {});
void askAllianceForHelp(int queueId, int queueType, int itemId, const Outcome& outcome = {});

/// The state of the resource wishes, and one wish for `amount` of a resource (0 wood, 1 food, 2 iron, 3 silver, 4 steel).
void wishes(const Outcome& outcome = {});
void makeWish(int resource, int amount, int gold, const Outcome& outcome = {});

/// Where the tutorial is taken up at the next log-in.
void saveGuideStep(int step, const Outcome& outcome = {});

}
