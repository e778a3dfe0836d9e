#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Requests about timed events. Event ids are strings, as in the model.
namespace game::request {

void events(const Outcome& outcome = {});
void eventDetails(const std::string& eventId, const Outcome& outcome = {});
void eventHistory(const std::string& eventId, const Outcome& outcome = {});
void takeThreeDayReward(int goalId, const Outcome& outcome = {});

}
