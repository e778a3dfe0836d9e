#pragma once

#include "Classes/engine.h"

namespace game {

/// How often the player wished for resources today.
class SacrificeInfo : public Object {
public:
};

}
