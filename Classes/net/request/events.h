#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Timed events. Their ids are the texts that the model keeps.
namespace game::request {

void events(const Outcome& outcome = {});
void eventDetails(const std::string& eventId, const Outcome& outcome = {});
void eventHistory(const std::string& eventId, const Outcome& outcome = {});
void takeThreeDayReward(int goalId, const Outcome& outcome = {});

}
