#pragma once

#include <utility>
#include <vector>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/city.h"

/// Soldiers, traps and the wounded. A kind is the id of a soldier or trap kind.
namespace game::request {

struct Training {
    int buildingKey = 0;
    /// Of the player's highest building of that type.
    int buildingType = 0;
    int plot = 0;
    int kind = 0;
    int count = 0;
    int gold = 0;
};
void trainSoldiers(const Training& training, Finish finish, const Outcome& outcome = {});
void buildTraps(const Training& training, Finish finish, const Outcome& outcome = {});
void collectSoldiers(int buildingKey, int buildingType, int kind, int queueId, const Outcome& outcome = {});
void collectTraps(int kind, int queueId, const Outcome& outcome = {});
void dismissSoldiers(int kind, int count, const Outcome& outcome = {});
void dismissTraps(int kind, int count, const Outcome& outcome = {});

/// Kinds with their numbers.
using Troops = std::vector<std::pair<int, int>>;
void dismissWounded(int kind, int count, const Outcome& outcome = {});
void healWounded(const Troops& troops, int gold, Finish finish, const Outcome& outcome = {});
void collectHealed(const Troops& troops, const Outcome& outcome = {});

/// The player's present soldiers and resources.
void troopsAndResources(const Outcome& outcome = {});

}
