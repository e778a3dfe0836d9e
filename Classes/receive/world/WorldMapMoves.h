#pragma once

class DseWorldOpt;

namespace engine {
class Object;
}

/// Answers of the world map that change what the player has: the place of the city and the favourite tiles. Each returns
/// what the screens hear.
namespace game::worldMoves {

/// The city stands on another tile.
engine::Object* moved(const DseWorldOpt& reply);
/// The same; the item is gone.
engine::Object* movedWithItem(const DseWorldOpt& reply);
/// The account goes on in another kingdom: logs out, and the next log-in connects there.
engine::Object* movedToKingdom(const DseWorldOpt& reply);
/// The other kingdom refused the city.
engine::Object* stayed(const DseWorldOpt& reply);

engine::Object* favourites(const DseWorldOpt& reply);
engine::Object* favouriteAdded(const DseWorldOpt& reply);
engine::Object* favouriteRemoved(const DseWorldOpt& reply);

}
