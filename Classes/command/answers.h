#pragma once

// Functions with which several named commands handle their answers.

#include <string>

#include "Classes/engine.h"

namespace game {

/// Shows the text for the refusal's "errorCode" in a dialog. Does not run the command's failure callback; `ErrorDialogCommand` does both.
void showError(const Dictionary* params);
/// Like `showError`, but shows a short hint instead of a dialog.
void hintError(const Dictionary* params);
/// Updates the player's gold if the answer contains it, and always posts "city_resources_update".
void takeGoldAndTell(const Dictionary* params);
/// Updates the player's gold and the amount in the HUD, unless `key` is missing or empty in the answer. Posts no notification.
void updateGold(const Dictionary* params, const std::string& key = "gold");

}
