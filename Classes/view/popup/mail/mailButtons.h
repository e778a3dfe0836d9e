#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/request/chat.h"

namespace game {

class MailInfo;

/// Actions of the buttons that save, delete and share mails.
namespace mailButtons {

/// Marks the mail as saved, or removes the mark. Once the server has agreed, a hint is shown, and the button for the new state replaces the
/// other one.
void toggleSaved(MailInfo* mail, Button* whileSaved = nullptr, Button* whileNotSaved = nullptr);
/// Shows `whileSaved` if the mail is saved, else `whileNotSaved`, and hides the other button. Does nothing if both are hidden.
void showSaved(const MailInfo& mail, Node* whileSaved, Node* whileNotSaved);

/// Whether the mail may be deleted. For a saved mail, shows a hint and returns false. Does not check for an uncollected reward.
bool mayDelete(const MailInfo& mail, const std::string& hintIcon = "");
/// If `mayDelete` allows it, deletes the mail and returns to the previous page.
void deleteAndGoBack(MailInfo* mail);

/// Shares the report with the alliance, in a chat message with this text. Shows a hint and returns false if the report was shared recently.
bool share(const MailInfo& mail, const std::string& line, request::LineKind kind = request::LineKind::SharedReport);
/// Call this when the server sends back one of the player's own chat messages. Shows a hint if that message has just shared the mail.
void confirmShared(const std::string& mailUid);

}

}
