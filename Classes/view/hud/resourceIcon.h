#pragma once

#include "Classes/engine.h"

namespace game {

/// Returns the icon of a resource on the main HUD. Null if there is no main HUD, or if it has no icon for this resource.
Node* resourceIcon(int resourceType);

}
