#pragma once

// Handling that the answers to several named commands share.

#include "Classes/engine.h"

namespace game {

/// Shows the player the text for the refusal's "errorCode".
void showError(const Dictionary* params);
/// Updates the player's gold if the answer contains it, and always posts "city_resources_update".
void takeGoldAndTell(const Dictionary* params);

}
