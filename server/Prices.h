#pragma once

#include <cstdint>

namespace server::prices {

/// What kind of waiting gold shortens.
enum class Waiting { Building = 1, Training = 2, Research = 3, Healing = 4, Traps = 5 };

/// Gold in place of so many seconds.
std::int64_t time(std::int64_t seconds, Waiting waiting);
/// Gold in place of so much of a resource.
std::int64_t resource(int code, std::int64_t missing);
/// Gold in place of so many building items.
std::int64_t items(std::int64_t missing);

}
