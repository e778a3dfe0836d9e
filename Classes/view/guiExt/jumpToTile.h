#pragma once

namespace game {

/// Closes every popup and shows this tile of the world map, changing the scene if need be. With `opensTile` its popup opens there.
void jumpToTile(int tileIndex, bool opensTile = false);

}
