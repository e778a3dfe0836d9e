#pragma once

class ExWPUserCity;

namespace server {

struct PlayerState;

/// The wall's defence, its fire and its last repair, as they stand now.
void fillWall(const PlayerState& player, ExWPUserCity& city);
/// A lost defence: the wall takes the damage and burns for so long.
void setWallOnFire(PlayerState& player, int damage, int seconds);

}
