#pragma once

// Rewards as all screens draw them.

#include <vector>

#include "Classes/engine.h"
#include "Classes/model/quests/Reward.h"

namespace game {

/// A square, placed by its middle: the picture on the colour of its quality, and the whole amount in a corner unless that is 0.
Node* createRewardIcon(const Reward& reward, float side);

/// The entries of a reward list, which may be null.
std::vector<Reward> rewardsOf(const Array* list);

}
