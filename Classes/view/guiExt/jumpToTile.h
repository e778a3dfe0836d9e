#pragma once

namespace game {

/// Closes every popup and shows this tile of the player's own kingdom, changing the scene if need be. With `opensTile` its popup opens
/// there.
void jumpToTile(int tileIndex, bool opensTile = false);

}
