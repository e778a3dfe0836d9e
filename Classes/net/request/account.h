#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Requests for logging in and out. The game logs in after each connect.
namespace game::request {

/// Sends the application's version to the server. The reply contains the server's version, and which updates are available.
void version(const std::string& applicationVersion, const Outcome& outcome = {});
/// Requests most of the player's state, see `activeStatuses`. `languageMark` is the language in which the server writes its texts, see
/// `CCCommonUtils::getLanguageMark`.
void initialState(int languageMark, const Outcome& outcome = {});
/// Logs the player out. When the reply arrives, the game returns to the loading scene.
void logout(const Outcome& outcome = {});

}
