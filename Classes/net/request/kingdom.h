/*
 * Numbers the leaderboards with the values that `ranking` sends to the server.
 */
#pragma once

#include "Classes/net/Outcome.h"

/// Requests for the leaderboards.
namespace game::request {

// Renumbering an entry would request a different leaderboard.
enum class Ranking {
    AlliancesByPower = 0,
    AlliancesByKills = 1,
    PlayersByPower = 2,
    PlayersByKills = 3,
    PlayersByMainBuilding = 4,
    PlayersByLevel = 5
};
void ranking(Ranking kind, const Outcome& outcome = {});

}
