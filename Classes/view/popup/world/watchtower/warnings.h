#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class EnemyInfo;

/// How the watchtower words what it has seen.
namespace warnings {

/// What a level of the watchtower can tell.
enum Item { Attacker = 1, Origin, Arrival, RoughTotal, Total, Leaders, Kinds, ExactNumbers };
/// The type of a siege by monsters, of which much is known without a watchtower.
constexpr int siege = 800;

bool reveals(int buildingId, Item item);
bool isAttack(int type);
int secondsLeft(const EnemyInfo& enemy);
/// The share of the way that lies behind the march.
float progress(const EnemyInfo& enemy);
std::string countdownText(const EnemyInfo& enemy);
/// For a watchtower that cannot tell the time.
std::string vagueText(const EnemyInfo& enemy);

}

}
