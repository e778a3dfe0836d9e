#pragma once

namespace game {

/// Renaming, a new portrait and the move to some free place have screens or requests of their own: this starts them.
/// False for every other item.
bool startOwnAction(int itemId);

}
