#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

/// Constants of the tavern, as the server sends them at log-in.
struct TavernConfig {
};

/// Constants of generals.
struct GeneralConfig {
};

/// Constants of the world map.
struct WorldConfig {
};

}
