#pragma once

#include "Classes/engine.h"

namespace game {

/// Players whose messages the player does not want to see.
class ChatShieldInfo : public Object {
public:
};

}
