#pragma once

#include "Classes/engine.h"

namespace game {

/// Where the main HUD counts a resource. Null without a main HUD, and for what it does not count.
Node* resourceIcon(int resourceType);

}
