#pragma once

#include <string>

#include "Classes/net/Outcome.h"

/// Chat lines. Languages are marks.
namespace game::request {

enum class Channel { Country = 0, Alliance = 2 };
enum class LineKind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, SharedReport = 4, SharedScoutReport = 5 };

/// `stamp` comes back with the line.
void sendLine(Channel channel, LineKind kind, const std::string& text, int language, int stamp = 0, const Outcome& outcome = {});
/// Shows a report mail to the alliance.
void shareReport(LineKind kind, const std::string& text, int language, const std::string& mailId, const Outcome& outcome = {});
/// The next 20 lines before those that the client holds.
void olderChatLines(Channel channel, int held, const Outcome& outcome = {});
void blockInChat(const std::string& userId, const Outcome& outcome = {});
void unblockInChat(const std::string& userId, const Outcome& outcome = {});

}
