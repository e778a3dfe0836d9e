#pragma once

#include <string>

#include "Classes/net/Outcome.h"

namespace game::request {

/// By the id that the model keeps.
void takeQuestReward(const std::string& questId, const Outcome& outcome = {});

}
