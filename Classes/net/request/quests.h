/*
 * Declares the request that claims the reward of a quest.
 */
#pragma once

#include <string>

#include "Classes/net/Outcome.h"

namespace game::request {

void takeQuestReward(const std::string& questId, const Outcome& outcome = {});

}
