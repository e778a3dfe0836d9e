#pragma once

namespace game {

/// Shows the hint "This will be available later."
void sayComingSoon();

/// For features that only work with named commands. Returns true, and shows the hint to the player, if no server answers named commands.
bool isComingSoon();

}
