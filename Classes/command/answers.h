#pragma once

// What the answers to several named commands do alike.

#include "Classes/engine.h"

namespace game {

/// Shows the text that the refusal's "errorCode" names.
void showError(const Dictionary* params);
/// The player's gold, if the answer tells it; the screens hear of it either way.
void takeGoldAndTell(const Dictionary* params);

}
