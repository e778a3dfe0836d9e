#pragma once

namespace game {

/// Returns whether the item can be used now. Announcements and gifts are sent as named commands, and not every server answers those.
bool isOfUse(int itemId);

/// Handles the items that have an action of their own: renaming, changing the portrait, and moving to a random place. Returns false for
/// every other item.
bool startOwnAction(int itemId);

}
