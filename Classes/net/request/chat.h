#pragma once

#include <string>

/// Chat lines. Languages are marks.
namespace game::request {

enum class Channel { Country = 0, Alliance = 2 };
enum class LineKind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, SharedReport = 4, SharedScoutReport = 5 };

/// `stamp` comes back with the line.
void sendLine(Channel channel, LineKind kind, const std::string& text, int language, int stamp = 0);
/// Shows a report mail to the alliance.
void shareReport(LineKind kind, const std::string& text, int language, const std::string& mailId);
/// The next 20 lines before those that the client holds.
void olderChatLines(Channel channel, int held);
void blockInChat(const std::string& userId);
void unblockInChat(const std::string& userId);

}
