#pragma once

namespace game {

/// False for notices and gifts where nobody takes them: they go by named commands.
bool isOfUse(int itemId);

/// Renaming, a new portrait and the move to some free place have screens or requests of their own: this starts them.
/// False for every other item.
bool startOwnAction(int itemId);

}
