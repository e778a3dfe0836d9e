#pragma once

namespace engine {
class Node;
}

namespace game {

/// Shows the player's free soldiers in squares on the parade ground: a figure for each thousand, up to nine a square.
void fillSoldierSquares(engine::Node* ground);

}
