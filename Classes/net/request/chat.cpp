/*
 * Builds and sends the requests for chat lines, shared reports, older lines and blocked players.
 * `line` fills the fields that new lines and reports have in common, and the callers add the time
 * stamp or the mail.
 */
#include "Classes/net/request/chat.h"

#include "Classes/engine.h"
#include "Classes/net/request/send.h"
#include "DceBanUserChat.pb.h"
#include "DceChat.pb.h"
#include "DceChatRecord.pb.h"

namespace game::request {

namespace {
DceChat line(Channel channel, LineKind kind, const std::string& text, int language) {
    DceChat message;
    message.set_type(static_cast<int>(channel));
    message.set_subtype(static_cast<int>(kind));
    message.set_language(language);
    message.set_content(text);
    return message;
}

// The code 1 blocks the player and 2 unblocks them. With an empty id, nothing is sent and
// `outcome` is not used.
void ban(int code, const std::string& userId, const Outcome& outcome) {
    if (userId.empty()) return;
    DceBanUserChat message;
    message.set_type(code);
    message.set_taruid(userId);
    send(message, outcome);
}
}

void sendLine(Channel channel, LineKind kind, const std::string& text, int language, int stamp, const Outcome& outcome) {
    DceChat message = line(channel, kind, text, language);
    message.set_sendtime(stamp);
    send(message, outcome);
}

void shareReport(LineKind kind, const std::string& text, int language, const std::string& mailId, const Outcome& outcome) {
    DceChat message = line(Channel::Alliance, kind, text, language);
    message.set_mailid(text::toInt(mailId));
    send(message, outcome);
}

void olderChatLines(Channel channel, int held, const Outcome& outcome) {
    DceChatRecord message;
    message.set_type(static_cast<int>(channel));
    message.set_startindex(held);
    // The range starts after the lines that are already held: with 40 held, it runs from index 40
    // to 59.
    message.set_endindex(held + 19);
    send(message, outcome);
}

void blockInChat(const std::string& userId, const Outcome& outcome) { ban(1, userId, outcome); }

void unblockInChat(const std::string& userId, const Outcome& outcome) { ban(2, userId, outcome); }

}
