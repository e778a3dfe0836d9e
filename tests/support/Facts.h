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
/// One line for each; "" when there is none. Food and stone may differ by so much: both sides reckon them by themselves, and the
/// longer they do the more they part.
std::string differences(Facts inGame, Facts onServer, int leeway = 2);
/// What has become less of all that a player pays with: gold, resources and items.
Facts paidBetween(const Facts& before, const Facts& after);

}
