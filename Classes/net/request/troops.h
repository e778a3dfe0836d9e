#pragma once

#include <utility>
#include <vector>

#include "Classes/net/Outcome.h"
#include "Classes/net/request/city.h"

/// Requests about soldiers, traps and wounded soldiers. The parameter `kind` is the id of a type of soldier or trap.
namespace game::request {

struct Training {
    /// Identifies the building that trains the soldiers or builds the traps, see `FunBuildController::getBuildKey`.
    int buildingKey = 0;
    int buildingType = 0;
    /// The plot of the city's highest building of this type. Another building of the type may do the job.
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

/// Numbers of soldiers. In each pair, the first value is the id of a type of soldier, the second one the number of these soldiers.
using Troops = std::vector<std::pair<int, int>>;
void dismissWounded(int kind, int count, const Outcome& outcome = {});
void healWounded(const Troops& troops, int gold, Finish finish, const Outcome& outcome = {});
void collectHealed(const Troops& troops, const Outcome& outcome = {});

/// Requests how many soldiers and resources the player has.
void troopsAndResources(const Outcome& outcome = {});

}
