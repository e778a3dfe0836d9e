#pragma once

namespace game {

/// The highest level of the castle at which a lord's city cannot be attacked.
constexpr int lastLevelOfBeginners = 5;

}
