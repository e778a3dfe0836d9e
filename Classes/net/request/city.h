#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Requests about buildings, land and queues of the city. Building ids are strings, as in the model. If no queue is free for a job, pass
/// `QueueController::none` as its queue id.
namespace game::request {

/// `InTime`: the job takes its usual time, and gold pays only for missing resources. `AtOnce`: the job is finished immediately, for its
/// instant price.
enum class Finish { InTime, AtOnce };

void placeBuilding(int buildingType, int plot, int gold, int queueId, Finish finish, const Outcome& outcome = {});
void upgradeBuilding(const std::string& buildingId, int plot, int gold, int queueId, Finish finish, const Outcome& outcome = {});
/// Reports that the time of a construction or upgrade is over. `queueId` is 0 if the job had no queue.
void reportBuilt(const std::string& buildingId, int buildingKey, int plot, int queueId, const Outcome& outcome = {});
void demolishBuilding(const std::string& buildingId, int plot, int queueId, const Outcome& outcome = {});
/// Moves a building with the item or, if the player has none, for gold.
void moveBuilding(const std::string& buildingId, int newPlot, int itemId, int gold, const Outcome& outcome = {});
/// Requests all buildings of the city, and the player's gold and resources.
void allBuildings(const Outcome& outcome = {});

void collectOutput(const std::string& buildingId, const Outcome& outcome = {});
void boostOutputForGold(const std::string& buildingId, int gold, const Outcome& outcome = {});
void boostOutputWithItem(const std::string& buildingId, int itemId, const Outcome& outcome = {});
/// `gold` is 0 if the player pays with resources.
void unlockTile(int tileId, int gold, const Outcome& outcome = {});

void rentQueue(int queueId, const Outcome& outcome = {});
void cancelQueue(int queueId, const Outcome& outcome = {});
/// Finishes the job. `itemId` is the speed-up item that covers the remaining time, or "" if that time is free.
void speedUpForFree(int queueId, const std::string& itemId = "", const Outcome& outcome = {});
void speedUpWithItem(int queueId, const std::string& itemId, const Outcome& outcome = {});
void speedUpForGold(int queueId, int gold, const std::string& itemId = "", const Outcome& outcome = {});
void askAllianceForHelp(int queueId, int queueType, int itemId, const Outcome& outcome = {});

/// Requests the state of the wishing well: the number of wishes made today, and the amount and price of a wish for each resource.
void wishes(const Outcome& outcome = {});
/// Wishes for a resource at the wishing well. `resource` is a `ResourceType`; `amount` and `gold` are the amount and the price that were
/// shown to the player.
void makeWish(int resource, int amount, int gold, const Outcome& outcome = {});

/// Saves the tutorial step that the next log-in continues with.
void saveGuideStep(int step, const Outcome& outcome = {});

}
