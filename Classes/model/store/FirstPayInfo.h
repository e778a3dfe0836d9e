#pragma once

#include "Classes/engine.h"

namespace game {

/// What the player gets for the first purchase.
class FirstPayInfo : public Object {
public:
    void parse(Dictionary* data) { rewards = data->arrayForKey("firstPayReward"); }
    Ref<Array> rewards;
};

}
