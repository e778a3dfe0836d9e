#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Requests for the log-in after each connect, and for the log-out.
namespace game::request {

/// Sends the application's version. The reply contains the server's version and available updates.
void version(const std::string& applicationVersion, const Outcome& outcome = {});
/// Requests the player's whole state. The server writes texts in the language `languageMark`, see
/// `CCCommonUtils::getLanguageMark`.
void initialState(int languageMark, const Outcome& outcome = {});
/// Logs out. When the reply arrives, the game returns to the loading scene.
void logout(const Outcome& outcome = {});

}
