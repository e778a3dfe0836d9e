#pragma once

namespace game {

/// Returns whether the server supports this item. Items for announcements and gifts need a server that answers named commands.
bool isOfUse(int itemId);

/// Handles the items that have an action of their own: renaming, changing the portrait, and moving to a random place. Returns false for
/// every other item.
bool startOwnAction(int itemId);

}
