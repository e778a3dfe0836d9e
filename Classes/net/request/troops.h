#pragma once

#include <utility>
#include <vector>

#include "Classes/net/request/buildings.h"

namespace engine {
class Callback;
}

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
void trainSoldiers(const Training& training, Finish finish, engine::Callback* callback = nullptr);
void buildTraps(const Training& training, Finish finish, engine::Callback* callback = nullptr);
void collectSoldiers(int buildingKey, int buildingType, int kind, int queueId, engine::Callback* callback = nullptr);
void collectTraps(int kind, int queueId, engine::Callback* callback = nullptr);
void dismissSoldiers(int kind, int count);
void dismissTraps(int kind, int count);

/// Kinds with their numbers.
using Troops = std::vector<std::pair<int, int>>;
void dismissWounded(int kind, int count);
void healWounded(const Troops& troops, int gold, Finish finish);
void collectHealed(const Troops& troops, engine::Callback* callback = nullptr);

/// The player's present soldiers and resources.
void troopsAndResources(engine::Callback* callback = nullptr);

}
