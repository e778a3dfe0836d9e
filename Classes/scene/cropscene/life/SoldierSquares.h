#pragma once

namespace engine {
class Node;
}

namespace game {

/// Shows the soldiers who are in the city on the parade ground: one figure for each thousand, up to nine in a square.
void fillSoldierSquares(engine::Node* ground);

}
