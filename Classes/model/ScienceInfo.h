#pragma once

#include "Classes/engine.h"

namespace game {

/// What the player has researched.
class ScienceInfo : public Object {
public:
};

}
