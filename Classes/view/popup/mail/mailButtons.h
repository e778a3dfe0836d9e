#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/request/chat.h"

namespace game {

class MailInfo;

/// What the buttons to save, delete and share do, on whichever screen they stand.
namespace mailButtons {

/// Saves the mail, or lets it go. Once the server has agreed, the player is told, and of the two buttons the fitting one shows.
void toggleSaved(MailInfo* mail, Button* whileSaved = nullptr, Button* whileNotSaved = nullptr);
/// Shows the one button that fits, unless the page has hidden both.
void showSaved(const MailInfo& mail, Node* whileSaved, Node* whileNotSaved);

/// False, and the player is told why, for a saved mail.
bool mayDelete(const MailInfo& mail, const std::string& hintIcon = "");
/// Also returns to the view before.
void deleteAndGoBack(MailInfo* mail);

/// Shows the report to the alliance with this line. False when it was shared lately. The player is told of either.
bool share(const MailInfo& mail, const std::string& line, request::LineKind kind = request::LineKind::SharedReport);
/// To be called when the server sends one of the player's own lines: shows a hint if that line has just shared the mail.
void confirmShared(const std::string& mailUid);

}

}
