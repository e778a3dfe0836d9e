#include "server/chat/Chat.h"

#include <algorithm>

#include "DceChat.pb.h"
#include "DceChatRecord.pb.h"
#include "DseChatReord.pb.h"
#include "engine/run/Clock.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"

namespace server {

namespace {
constexpr int country = 0;
constexpr int longest = 500;
constexpr int pastLines = 45, heardAtOnce = 3;

/// The neighbours' talk before the player came; 0 is the latest line.
void fillPast(int line, ExChatInfo& chat) {
    static const char* const talk[] = {"Good morning, everybody!",
                                       "Does anyone have iron to spare?",
                                       "My wall is at last where I want it.",
                                       "Watch out, the fields by the river are empty.",
                                       "Who joins me for a hunt tonight?",
                                       "Thanks for the help with my academy.",
                                       "The market opens in an hour."};
    const auto& names = neighbourNames();
    chat.set_type(country);
    chat.set_content(talk[size_t(line) % std::size(talk)]);
    chat.set_time(engine::clock::seconds() - 240 * (line + 1));
    chat.mutable_user()->set_userid("n" + std::to_string(size_t(line) * 5 % names.size()));
    chat.mutable_user()->set_nickname(names[size_t(line) * 5 % names.size()]);
    chat.mutable_user()->set_pic(line * 5 % 12);
}

/// Lines come back to their sender like to all others.
void say(Session& session, const DceChat& line) {
    const PlayerState& player = session.player();
    if (line.type() != country || line.content().empty() || line.content().size() > longest) return;
    DsePushChat push;
    ExChatInfo& chat = *push.add_infos();
    chat.set_type(line.type());
    chat.set_subtype(line.subtype());
    chat.set_content(line.content());
    chat.set_language(line.language());
    chat.set_sendtime(line.sendtime());
    chat.set_time(engine::clock::seconds());
    chat.mutable_user()->set_userid(player.uid);
    chat.mutable_user()->set_nickname(player.name);
    chat.mutable_user()->set_pic(player.pic);
    session.player().chatLines++;
    session.push(push);
}

int tellPast(Session& session, const DceChatRecord& request, DseChatRecord& reply) {
    reply.set_type(request.type());
    if (request.type() != country) return Granted;
    // What the player has written himself since is not kept.
    const int first = std::max(0, request.startindex() - session.player().chatLines);
    const int last = std::min(first + request.endindex() - request.startindex(), pastLines - 1);
    for (int line = first; line <= last; ++line) fillPast(line, *reply.add_infos());
    return Granted;
}

const Answers<DceChat, void> saying(say);
const Answers<DceChatRecord, DseChatRecord> past(tellPast);
}

DsePushChat latestChat() {
    DsePushChat push;
    for (int line = heardAtOnce - 1; line >= 0; --line) fillPast(line, *push.add_infos());
    return push;
}

}
