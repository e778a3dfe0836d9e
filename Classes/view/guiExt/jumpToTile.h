#pragma once

namespace game {

/// Closes all popups and shows this tile of the player's own kingdom on the world map. Changes the scene if necessary. With `opensTile`,
/// also opens the popup of the tile.
void jumpToTile(int tileIndex, bool opensTile = false);

}
