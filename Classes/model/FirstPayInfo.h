#pragma once

#include "Classes/engine.h"

namespace game {

/// Whether the reward for a first purchase still waits.
class FirstPayInfo : public Object {
public:
};

}
