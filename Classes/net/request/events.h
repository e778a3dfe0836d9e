#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Quests, timed events and leaderboards. Quest and event ids are the texts that the model keeps.
namespace game::request {

void takeQuestReward(const std::string& questId, const Outcome& outcome = {});

void events(const Outcome& outcome = {});
void eventDetails(const std::string& eventId, const Outcome& outcome = {});
void eventHistory(const std::string& eventId, const Outcome& outcome = {});
void takeThreeDayReward(int goalId, const Outcome& outcome = {});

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
