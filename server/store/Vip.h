#pragma once

class ExVip;

namespace server {

struct PlayerState;

/// Adds points and seconds of VIP time, and tells where the player stands then.
void gainVip(PlayerState& player, int points, int seconds, ExVip& standing);
/// A value of the player's row in the table "vip"; 0 while the VIP time does not run.
int vipValue(const PlayerState& player, const char* key);

}
