#pragma once

namespace game {

/// "This will be available later."
void sayComingSoon();

/// For what only named commands can ask the server: true, and the player is told, where nobody answers them.
bool isComingSoon();

}
