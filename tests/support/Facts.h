#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace server {
struct PlayerState;
}

namespace game {

/// What both sides know of a player, by name, so that a failure tells what differs.
using Facts = std::map<std::string, std::int64_t>;

Facts factsOnServer(const server::PlayerState& lord);
Facts factsInGame();
/// One line for each; "" when there is none.
std::string differences(Facts inGame, Facts onServer);

}
