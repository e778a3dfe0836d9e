#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace server {
struct PlayerState;
}

namespace game {

/// Values of a player that client and server must agree on, by name. The names appear in failure messages.
using Facts = std::map<std::string, std::int64_t>;

Facts factsOnServer(const server::PlayerState& lord);
Facts factsInGame();
/// Returns one line for each difference, or "". Ignores small differences in values that client and server calculate separately. For food
/// and stone, `leeway` is the largest difference to ignore.
std::string differences(Facts inGame, Facts onServer, int leeway = 2);
/// Returns by how much gold, resources and items have decreased.
Facts paidBetween(const Facts& before, const Facts& after);

}
