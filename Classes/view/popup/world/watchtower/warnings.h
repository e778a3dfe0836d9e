#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class EnemyInfo;

/// Texts and values with which the watchtower describes approaching marches.
namespace warnings {

/// The items of information that a watchtower can reveal, depending on its level.
enum Item { Attacker = 1, Origin, Arrival, RoughTotal, Total, Leaders, Kinds, ExactNumbers };
/// The march type of a siege by monsters. Its arrival time is shown at every level of the watchtower.
constexpr int siege = 800;

bool reveals(int buildingId, Item item);
bool isAttack(int type);
int secondsLeft(const EnemyInfo& enemy);
/// Returns the completed part of the route, from 0 to 1.
float progress(const EnemyInfo& enemy);
std::string countdownText(const EnemyInfo& enemy);
/// Returns a text without a time, for a watchtower that does not reveal the arrival time.
std::string vagueText(const EnemyInfo& enemy);

}

}
