#pragma once

#include <string>

namespace game {

/// The currencies of the city by the code that requests, tables and screens use.
///
/// The model and the wire call the amount of `Stone` "silver" and that of `Silver` "steel", so amounts are reached
/// through these codes only: see ResourceInfo::amount.
enum class ResourceType { Wood = 0, Food = 1, Iron = 2, Stone = 3, Silver = 4, Gold = 5 };

}
