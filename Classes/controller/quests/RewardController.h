#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Brings granted rewards into the model.
class RewardController : public Object {
public:
    static RewardController* getInstance();
    /// Takes over the new totals and empties the list. With `fly` the result tells the player what came.
    std::string retReward(Array* rewards, bool fly);
};

}
