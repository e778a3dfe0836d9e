#pragma once

#include <string>

namespace engine {
class Callback;
}

/// Buildings, land and the queues of the city. Building ids are the texts that the model keeps; a job that finds no free
/// queue is sent with the queue id that the queue controller gives for "none". Callbacks hear the outcome: null when the
/// server refused or the link ended before it answered.
namespace game::request {

using engine::Callback;

/// A job that runs its time costs gold only for missing resources; one finished at once costs its instant price.
enum class Finish { InTime, AtOnce };

void placeBuilding(int buildingType, int plot, int gold, int queueId, Finish finish, Callback* callback = nullptr);
void upgradeBuilding(const std::string& buildingId, int plot, int gold, int queueId, Finish finish, Callback* callback = nullptr);
/// A build or upgrade has run its time. `queueId` 0: no queue held the job.
void reportBuilt(const std::string& buildingId, int buildingKey, int plot, int queueId, Callback* callback = nullptr);
void demolishBuilding(const std::string& buildingId, int plot, int queueId, Callback* callback = nullptr);
/// Spends a building-move item, or the gold when there is none.
void moveBuilding(const std::string& buildingId, int newPlot, int itemId, int gold, Callback* callback = nullptr);
/// Every building of the city, with the player's gold and resources.
void allBuildings();

void collectOutput(const std::string& buildingId, Callback* callback = nullptr);
void boostOutputForGold(const std::string& buildingId, int gold, Callback* callback = nullptr);
void boostOutputWithItem(const std::string& buildingId, int itemId, Callback* callback = nullptr);
/// `gold` 0: paid with resources.
void unlockTile(int tileId, int gold, Callback* callback = nullptr);

void rentQueue(int queueId, Callback* callback = nullptr);
void cancelQueue(int queueId, Callback* callback = nullptr);
/// `itemId` is what the caller holds for the queue, "" for nothing.
void speedUpForFree(int queueId, const std::string& itemId = "", Callback* callback = nullptr);
void speedUpWithItem(int queueId, const std::string& itemId, Callback* callback = nullptr);
void speedUpForGold(int queueId, int gold, const std::string& itemId = "", Callback* callback = nullptr);
void askAllianceForHelp(int queueId, int queueType, int itemId);

/// The state of the resource wishes, and one wish for `amount` of a resource (0 wood, 1 food, 2 iron, 3 silver, 4 steel).
void wishes(Callback* callback = nullptr);
void makeWish(int resource, int amount, int gold, Callback* callback = nullptr);

/// Where the tutorial is taken up at the next log-in.
void saveGuideStep(int step);

}
