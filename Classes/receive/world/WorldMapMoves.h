#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {
struct ServerChoice;
}

/// Functions that apply a successful city move or a new favourite on the client, for both wire requests and named commands.
namespace game::worldMoves {

/// Puts the city on the tile with this index, and removes the item that the move has cost.
void movedWithItem(int index);
/// Logs out after the account has moved to another kingdom; the next log-in connects to that kingdom.
void movedToKingdom(const ServerChoice& place);
/// Takes a snapshot of the scene, which makes the next log-in open the world map.
void keepPictureOfScene();
/// Lets the player use the map again after a move to another kingdom has failed.
void stayed();
void favouriteAdded(engine::Dictionary* favourite);

}
