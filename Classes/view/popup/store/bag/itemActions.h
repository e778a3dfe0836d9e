#pragma once

namespace game {

/// Returns whether the item can be used now. Announcements and gifts are sent as named commands, and not every server answers those.
bool isOfUse(int itemId);

/// Opens the screen or sends the request of an item that has its own: renaming, a new portrait, and the move to a random place. Returns
/// false for every other item.
bool startOwnAction(int itemId);

}
