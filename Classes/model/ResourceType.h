#pragma once

#include <string>

namespace game {

/// The city's resources and gold, by the codes that requests, tables and screens use.
///
/// The model and the messages call the amount of `Stone` "silver" and that of `Silver` "steel", so get and set amounts through these codes:
/// see ResourceInfo::amount. The amount of gold is `PlayerInfo::gold`.
enum class ResourceType { Wood = 0, Food = 1, Iron = 2, Stone = 3, Silver = 4, Gold = 5 };

}
