#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Requests about the chat. `language` is a number, see `CCCommonUtils::getLanguageMark`.
namespace game::request {

enum class Channel { Country = 0, Alliance = 2 };
enum class LineKind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, SharedReport = 4, SharedScoutReport = 5 };

/// Sends a chat message. `stamp` is the time at which the message was written on the shell's chat screen. The server returns it with the
/// message.
void sendLine(Channel channel, LineKind kind, const std::string& text, int language, int stamp = 0, const Outcome& outcome = {});
/// Sends a report to the alliance chat.
void shareReport(LineKind kind, const std::string& text, int language, const std::string& mailId, const Outcome& outcome = {});
/// Requests the 20 messages before the newest `held` ones.
void olderChatLines(Channel channel, int held, const Outcome& outcome = {});
void blockInChat(const std::string& userId, const Outcome& outcome = {});
void unblockInChat(const std::string& userId, const Outcome& outcome = {});

}
