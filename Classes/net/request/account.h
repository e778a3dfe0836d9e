#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// The log-in exchange after each connect, and its end.
namespace game::request {

/// Tells the server which version of the application this is; it answers with its own and with offered updates.
void version(const std::string& applicationVersion, const Outcome& outcome = {});
/// Asks for the player's whole state, with texts in the language of this mark.
void initialState(int languageMark, const Outcome& outcome = {});
/// Ends the log-in; the answer leads back to the loading scene.
void logout(const Outcome& outcome = {});

}
