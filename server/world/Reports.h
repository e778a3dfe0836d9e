#pragma once

#include "server/Hooks.h"
#include "server/world/Battle.h"

class ExMail4MonsterContent;

namespace server {

// The mails that tell the player what his marches have done, and what was done to him.

/// Hears of every battle that is reported: attacker, defender and time.
using OnBattle = Hook<struct Battle, Session&, const Side&, const Side&, int>;

/// The player's city is attacked: others may enlist among its defenders.
using OnDefence = Hook<struct Defence, Session&, Side&>;

void reportBattle(Session& session, const Side& attacker, const Side& defender, int time);
void reportHunt(Session& session, const ExMail4MonsterContent& hunt);
/// Of a march that has come home with its load.
void reportGathering(Session& session, const kept::March& march, int time);
void reportCamp(Session& session, const kept::March& march, bool hasSettled, int time);
/// What has become of a scouting march.
enum ScoutingResult { Scouted = 1, FoundShield = 2, FoundNobody = 4 };
void reportScouting(Session& session, const ExWorldPoint& target, ScoutingResult result, int time);

/// Adds a battle to what the player's profile and the rankings tell of him.
void countDeeds(PlayerState& player, const ExFightUser& soldiers, bool hasAttacked, bool hasWon);

/// What a neighbour with a castle of this level has in his stores, by resource code.
std::vector<std::int64_t> storesOf(int level);

}
