#pragma once

#include "server/Hooks.h"
#include "server/world/Battle.h"

class ExMail4MonsterContent;

namespace server {

// The mails about the player's marches and about attacks on his city.

/// Runs for each `reportBattle`, with attacker, defender and time.
using OnBattle = Hook<struct Battle, Session&, const Side&, const Side&, int>;

/// Runs when the player's city is attacked: features can add defenders.
using OnDefence = Hook<struct Defence, Session&, Side&>;

void reportBattle(Session& session, const Side& attacker, const Side& defender, int time);
void reportHunt(Session& session, const ExMail4MonsterContent& hunt);
/// Reports a march that has come home with its load.
void reportGathering(Session& session, const kept::March& march, int time);
void reportCamp(Session& session, const kept::March& march, bool hasSettled, int time);
/// The outcome of a scouting march.
enum ScoutingResult { Scouted = 1, FoundShield = 2, FoundNobody = 4 };
void reportScouting(Session& session, const ExWorldPoint& target, ScoutingResult result, int time);

/// Adds a battle to the player's statistics, which his profile and the rankings show.
void countBattle(PlayerState& player, const ExFightUser& soldiers, bool hasAttacked, bool hasWon);

/// Returns the resources in the stores of a neighbour's city, by resource code. A city that still burns has nothing left.
std::vector<std::int64_t> storesOf(const ExWorldPoint& city, int time);

}
