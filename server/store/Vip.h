#pragma once

class ExVip;

namespace server {

struct PlayerState;

/// Adds VIP points and seconds of VIP time to the player's, and fills `standing` with the new totals.
void gainVip(PlayerState& player, int points, int seconds, ExVip& standing);
/// Returns the value with this key in the player's row of the table "vip"; 0 if his VIP time is over.
int vipValue(const PlayerState& player, const char* key);

}
