#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Requests about the city's buildings, land and queues. Building ids are strings, as in the model. Jobs such as an upgrade need the id of
/// a free queue. Only with `Finish::AtOnce`, `QueueController::none` is possible.
namespace game::request {

/// When a job is finished. `InTime`: after its usual time; gold only pays for missing supplies. `AtOnce`: immediately; gold also pays for
/// the time.
enum class Finish { InTime, AtOnce };

void placeBuilding(int buildingType, int plot, int gold, int queueId, Finish finish, const Outcome& outcome = {});
void upgradeBuilding(const std::string& buildingId, int plot, int gold, int queueId, Finish finish, const Outcome& outcome = {});
/// Reports that the time of a building's job is over. `queueId` is the queue that the job has used, or 0 if it has used none.
void reportBuilt(const std::string& buildingId, int buildingKey, int plot, int queueId, const Outcome& outcome = {});
void demolishBuilding(const std::string& buildingId, int plot, int queueId, const Outcome& outcome = {});
/// Moves a building to another plot. This costs one item with the id `itemId` or, if the player has none, the price `gold`.
void moveBuilding(const std::string& buildingId, int newPlot, int itemId, int gold, const Outcome& outcome = {});
/// Requests all buildings of the city, and the player's gold and resources.
void allBuildings(const Outcome& outcome = {});

void collectOutput(const std::string& buildingId, const Outcome& outcome = {});
void boostOutputForGold(const std::string& buildingId, int gold, const Outcome& outcome = {});
void boostOutputWithItem(const std::string& buildingId, int itemId, const Outcome& outcome = {});
/// Unlocks a part of the city's land. `gold` is the price of the missing resources, or 0 if none are missing.
void unlockTile(int tileId, int gold, const Outcome& outcome = {});

void rentQueue(int queueId, const Outcome& outcome = {});
void cancelQueue(int queueId, const Outcome& outcome = {});
/// Finishes a job without gold. `itemId` is "" if the remaining time is so short that finishing is free. Otherwise, it is the speed-up item
/// that covers the remaining time.
void speedUpForFree(int queueId, const std::string& itemId = "", const Outcome& outcome = {});
void speedUpWithItem(int queueId, const std::string& itemId, const Outcome& outcome = {});
void speedUpForGold(int queueId, int gold, const std::string& itemId = "", const Outcome& outcome = {});
void askAllianceForHelp(int queueId, int queueType, int itemId, const Outcome& outcome = {});

/// Requests the state of the wishing well: how often the player has wished today, and for each resource the amount and the price of a wish.
void wishes(const Outcome& outcome = {});
/// Makes a wish for a resource at the wishing well. `resource` is a `ResourceType`. `amount` and `gold` are the amount and the price that
/// were shown to the player.
void makeWish(int resource, int amount, int gold, const Outcome& outcome = {});

/// Saves the player's progress in the tutorial. After a restart, the tutorial continues there if the lord has any experience.
void saveGuideStep(int step, const Outcome& outcome = {});

}
