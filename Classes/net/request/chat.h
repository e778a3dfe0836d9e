#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Chat requests. Languages are numbers, see `CCCommonUtils::getLanguageMark`.
namespace game::request {

enum class Channel { Country = 0, Alliance = 2 };
enum class LineKind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, SharedReport = 4, SharedScoutReport = 5 };

/// Sends a chat message. `stamp` is the time at which the shell's chat screen sent the message; the server returns it with the message.
void sendLine(Channel channel, LineKind kind, const std::string& text, int language, int stamp = 0, const Outcome& outcome = {});
/// Shares a report with the alliance.
void shareReport(LineKind kind, const std::string& text, int language, const std::string& mailId, const Outcome& outcome = {});
/// Requests 20 older messages. `held` is the number of newest messages that the client already has.
void olderChatLines(Channel channel, int held, const Outcome& outcome = {});
void blockInChat(const std::string& userId, const Outcome& outcome = {});
void unblockInChat(const std::string& userId, const Outcome& outcome = {});

}
