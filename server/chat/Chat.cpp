#include "server/chat/Chat.h"

#include <algorithm>

#include "Classes/model/rules/limits.h"
#include "Classes/model/store/ItemIds.h"
#include "DceChat.pb.h"
#include "DceChatRecord.pb.h"
#include "DseChatReord.pb.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Utf8.h"
#include "server/Answers.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/chat/Chat.pb.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"

namespace server {
namespace {

enum Channel { Country = 0, Alliance = 2 };
enum Kind { Ordinary = 0, PaidNotice = 6 };
/// Number of the price in gold among the constants "notice".
constexpr int noticePriceConstant = 3;
constexpr int pastLines = 45, keptLines = 100, heardAtOnce = 20, replyDelay = 2, talkingNeighbours = 12;
constexpr int noGoldText = 240016;

/// Returns the lords who write in a channel: the other members in the channel of an alliance, neighbours in that of the kingdom. Empty if
/// the player is the alliance's only member.
std::vector<ExLiteUser> talkers(const kept::Alliance* alliance, const PlayerState& player) {
    std::vector<ExLiteUser> lords;
    if (alliance) {
        for (const ExLiteUser& member : alliance->members())
            if (member.userid() != player.uid) lords.push_back(member);
        return lords;
    }
    for (const std::string& uid : neighbours(talkingNeighbours, kingdomOf(player))) lords.push_back(neighbour(uid));
    return lords;
}

ExChatInfo lineOf(Realm& realm, const ExLiteUser& lord, int channel, const std::string& words) {
    ExChatInfo line;
    line.set_type(channel);
    line.set_content(words);
    line.set_time(worldTime());
    line.mutable_user()->set_userid(lord.userid());
    line.mutable_user()->set_nickname(lord.nickname());
    line.mutable_user()->set_pic(lord.pic());
    if (const kept::Alliance* alliance = alliances::allianceOf(realm, lord.userid()))
        alliances::describe(*alliance, *line.mutable_alliancedata());
    return line;
}

/// Returns the alliance's channel or, if `alliance` is null, that of the player's kingdom. A new channel is filled with made-up earlier
/// lines by other lords.
DsePushChat& channelOf(Realm& realm, const kept::Alliance* alliance, const PlayerState& player) {
    static const char* const talk[] = {"A good day to all of you!",           "Does anyone have iron to spare?",
                                       "My wall is at last where I want it.", "Watch out, the fields by the river are empty.",
                                       "Who joins me for a hunt tonight?",    "Thanks for the help with my college.",
                                       "The market opens in an hour."};
    constexpr int pause = 240;
    const int id = alliance ? alliance->id() : kingdomOf(player) - 1;
    auto& channels = *realm.of<kept::Channels>().mutable_lines();
    if (channels.count(id)) return channels[id];
    DsePushChat& channel = channels[id];
    const std::vector<ExLiteUser> lords = talkers(alliance, player);
    for (std::size_t age = lords.empty() ? 0 : pastLines; age-- > 0;) {
        ExChatInfo& line = *channel.add_infos();
        line = lineOf(realm, lords[age % lords.size()], alliance ? Alliance : Country, talk[age % std::size(talk)]);
        line.set_time(line.time() - pause * static_cast<int>(age + 1));
    }
    return channel;
}

/// Returns null for a channel that is not open to the player.
DsePushChat* channelOf(Session& session, int channel) {
    const kept::Alliance* alliance = channel == Alliance ? alliances::own(session) : nullptr;
    return alliance || channel == Country ? &channelOf(session.realm(), alliance, session.player()) : nullptr;
}

void publish(Session& session, const ExChatInfo& line) {
    DsePushChat* channel = channelOf(session, line.type());
    if (!channel) return;
    *channel->add_infos() = line;
    if (channel->infos_size() > keptLines) channel->mutable_infos()->DeleteSubrange(0, 1);
    DsePushChat push;
    *push.add_infos() = line;
    session.pushAfter(push);
}

/// Publishes a line that the player has written, and sends it back to him.
void say(Session& session, const DceChat& said) {
    if (said.content().empty() || engine::utf8::length(said.content()) > rules::longestChatLine) return;
    ExChatInfo line = lineOf(session.realm(), alliances::lordOf(session.player()), said.type(), said.content());
    line.set_subtype(said.subtype());
    line.set_language(said.language());
    line.set_sendtime(said.sendtime());
    line.set_mailid(said.mailid());
    publish(session, line);
    if (said.subtype() != Ordinary) return;
    kept::ComingReply& reply = session.player().of<kept::ComingReply>();
    reply.set_due(worldTime() + replyDelay);
    reply.set_channel(said.type());
}

void letNeighbourReply(Session& session) {
    static const char* const replies[] = {"Good day to you, ", "Good to hear from you, ", "Good to see you, "};
    kept::ComingReply& reply = session.player().of<kept::ComingReply>();
    if (!session.isReady() || !reply.has_due() || reply.due() > worldTime()) return;
    const AtTime moment(static_cast<int>(reply.due()));
    const auto turn = static_cast<std::size_t>(reply.due());
    reply.clear_due();
    const PlayerState& player = session.player();
    const std::vector<ExLiteUser> lords = talkers(reply.channel() == Alliance ? alliances::own(session) : nullptr, player);
    if (lords.empty()) return;
    publish(session,
            lineOf(session.realm(), lords[turn % lords.size()], reply.channel(), replies[turn % std::size(replies)] + player.name + "!"));
}

int tellPast(Session& session, const DceChatRecord& request, DseChatRecord& reply) {
    reply.set_type(request.type());
    const DsePushChat* channel = channelOf(session, request.type());
    for (int age = std::max(0, request.startindex()); channel && age <= request.endindex() && age < channel->infos_size(); ++age)
        *reply.add_infos() = channel->infos(channel->infos_size() - 1 - age);
    return Granted;
}

std::string proclaim(Session& session, engine::Dictionary* params) {
    PlayerState& player = session.player();
    const bool paysGold = params->boolForKey("usePoint");
    const auto price = std::int64_t(constant("notice", noticePriceConstant));
    if (paysGold ? player.gold < price : player.items[game::itemIds::herald] < 1) return Command::refusal(noGoldText);
    if (paysGold)
        player.gold -= price;
    else
        --player.items[game::itemIds::herald];
    ExChatInfo line = lineOf(session.realm(), alliances::lordOf(player), Country, params->stringForKey("msg"));
    line.set_subtype(PaidNotice);
    publish(session, line);
    return R"({"gold": ${gold}})";
}

const Answers<DceChat, void> saying(say);
const Answers<DceChatRecord, DseChatRecord> past(tellPast);
const OnTick replying(letNeighbourReply);
const Constants noticesOpen("function_on2", 4, "1");
const Command proclaiming("chat.notice", proclaim);

}

void tellLatestChat(Session& session) {
    for (const int channel : {Country, Alliance}) {
        if (!channelOf(session, channel)) continue;
        DceChatRecord request;
        request.set_type(channel);
        request.set_startindex(0);
        request.set_endindex(heardAtOnce - 1);
        DseChatRecord page;
        page.set_ret(tellPast(session, request, page));
        session.pushAfter(page);
    }
}

}
