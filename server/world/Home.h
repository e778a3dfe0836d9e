#pragma once

class ExWorldPoint;

namespace server {

class Session;
struct PlayerState;

/// The player's city on the map: where it stands, its shield, and its wall.
int kingdomOf(const PlayerState& player);
/// The player and his alliance, as the holder of a tile.
void fillOwner(const PlayerState& player, ExWorldPoint& point);
/// The city's tile, with the state of its wall.
void fillHome(const PlayerState& player, ExWorldPoint& point);

bool isShielded(const PlayerState& player);
/// Who attacks gives up his protection. False when he had none.
bool dropShield(PlayerState& player);
/// A lost defence: the wall is damaged and burns, and a city without a wall loses its place.
void breachWall(Session& session, int time);
/// Seconds for which a city burns after it.
constexpr int burningSeconds = 1800;

}
