#pragma once

#include "Classes/engine.h"

namespace game {

/// The rewards for the player's first purchase. No screen of the game shows them.
class FirstPayInfo : public Object {
public:
    void parse(Dictionary* data) { rewards = data->arrayForKey("firstPayReward"); }
    Ref<Array> rewards;
};

}
