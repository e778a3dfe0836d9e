#pragma once

#include <string>

/// Quests, timed events and leaderboards. Quest and event ids are the texts that the model keeps.
namespace game::request {

void takeQuestReward(const std::string& questId);

void events();
void eventDetails(const std::string& eventId);
void eventHistory(const std::string& eventId);
void takeThreeDayReward(int goalId);

enum class Ranking {
    AlliancesByPower = 0,
    AlliancesByKills = 1,
    PlayersByPower = 2,
    PlayersByKills = 3,
    PlayersByMainBuilding = 4,
    PlayersByLevel = 5
};
void ranking(Ranking kind);

}
