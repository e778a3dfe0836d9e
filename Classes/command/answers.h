#pragma once

// Functions with which several named commands handle their answers.

#include "Classes/engine.h"

namespace game {

/// Shows the player the text for the refusal's "errorCode".
void showError(const Dictionary* params);
/// Updates the player's gold if the answer contains it, and always posts "city_resources_update".
void takeGoldAndTell(const Dictionary* params);

}
