#pragma once

#include "Classes/engine.h"

namespace game {

/// A kind of soldier or trap and how many of it the player has.
class ArmyInfo : public Object {
public:
};

}
