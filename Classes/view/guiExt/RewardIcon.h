#pragma once

// Icons of rewards, in the same form for all screens.

#include <vector>

#include "Classes/engine.h"
#include "Classes/model/quests/Reward.h"

namespace game {

/// Creates a square node with the anchor point in its middle. It shows the reward's image, for items on the colour of their quality, and
/// the amount in a corner unless the amount is 0.
Node* createRewardIcon(const Reward& reward, float side);

/// Returns the rewards in a list of dictionaries; `list` may be null.
std::vector<Reward> rewardsOf(const Array* list);

}
