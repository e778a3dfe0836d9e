#pragma once

namespace game {

/// Shows the hint "This will be available later."
void sayComingSoon();

/// For features that only work with named commands. If no server answers named commands, shows the hint and returns true.
bool warnIfComingSoon();

}
