#pragma once

class ExWorldPoint;

namespace server {

class Session;
struct PlayerState;

/// The kingdom in which the player's city stands.
int kingdomOf(const PlayerState& player);
/// The kingdom whose map the client shows; the player's own if no map is open.
int kingdomOnView(Session& session);
/// Fills in the player as the holder of a tile, without his alliance.
void fillOwner(const PlayerState& player, ExWorldPoint& point);
/// Fills in the city's tile, with the state of its wall.
void fillHome(const PlayerState& player, ExWorldPoint& point);

bool isShielded(const PlayerState& player);
/// Ends the player's protection, because he attacks. False if he had none.
bool dropShield(PlayerState& player);
/// Applies a lost defence: the wall is damaged and burns. If the wall is destroyed and no marches are out, the city loses its place on the
/// map.
void breachWall(Session& session, int time);
/// Seconds for which a city burns after a lost defence.
constexpr int burningSeconds = 1800;

}
