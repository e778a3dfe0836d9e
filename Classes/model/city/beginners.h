#pragma once

namespace game {

/// Of the castle: up to this level nobody attacks a lord's city.
constexpr int lastLevelOfBeginners = 5;

}
