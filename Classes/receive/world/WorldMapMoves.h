#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {
struct ServerChoice;
}

/// What follows when the server has moved the player's city or kept a favourite, whichever way it was asked.
namespace game::worldMoves {

/// The item is gone, and the city stands on that tile.
void movedWithItem(int index);
/// The account goes on in another kingdom: logs out, and the next log-in connects there.
void movedToKingdom(const ServerChoice& place);
/// The picture stands while the game starts over.
void keepPictureOfScene();
/// The other kingdom has refused the city.
void stayed();
void favouriteAdded(engine::Dictionary* favourite);

}
