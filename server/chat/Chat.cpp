/*
 * Keeps the chat of a kingdom and of the player's alliance, and lets made-up lords take part in
 * it. The lines live in the realm's `kept::Channels` under the number from `idOf`, and `channelOf`
 * creates and fills a channel at its first use. A line by the player goes from `say` to `publish`,
 * which stores it and pushes it to the client; `say` also notes a due time at which
 * `letNeighbourReply` answers. On ticks, `letLordsTalk` adds small talk. Functions that write for
 * an earlier moment hold an `AtTime`, because `lineOf` stamps a line with `worldTime()`.
 */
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
#include "server/alliance/Cooperation.h"
#include "server/chat/Chat.pb.h"
#include "server/world/Land.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"

namespace server {
namespace {

enum Channel { Country = 0, Alliance = 2 };
enum Kind { Ordinary = 0, PaidNotice = 6 };
/// Number of the price in gold among the constants "notice".
constexpr int noticePriceConstant = 3;
// A new channel starts with `pastLines` lines, and `publish` cuts it back to `keptLines`.
// `replyDelay` is added to `worldTime()` and so has its unit.
constexpr int pastLines = 45, keptLines = 100, heardAtOnce = 20, replyDelay = 2, talkingNeighbours = 12;
constexpr int noGoldText = 240016;

/// Sentences that lords write in their kingdom's and their alliance's channel without an occasion, in this order. Their number is prime, so
/// that each comes from another lord when it returns.
const std::vector<const char*> kingdomTalk = {"The market opens in an hour.",
                                              "Is anybody still without an alliance?",
                                              "My archers hit everything but the target.",
                                              "Whoever raided me last night: you forgot the stone.",
                                              "The wishing well has been good to me today.",
                                              "Is it quiet around the throne?",
                                              "Watch out, the fields by the river are empty.",
                                              "Build your castle first, the rest will follow.",
                                              "My cooks ask for more farms, my soldiers for more cooks.",
                                              "Has anyone ever beaten an ogre chief alone?",
                                              "Long live the king, whoever it is today!",
                                              "My wall is at last where I want it.",
                                              "Who lost a cart of wood on the north road?",
                                              "Back from the hunt, tired and muddy.",
                                              "Does anyone have iron to spare?",
                                              "Peace to my neighbours, and to all others a good wall.",
                                              "I have moved my city. The view is much better here.",
                                              "Keep some beds free in the infirmary before you march.",
                                              "My scouts came home without their horses.",
                                              "I trade wood for good advice.",
                                              "It smells of smoke. Whose city is burning?",
                                              "A good day to all of you!",
                                              "My lumberjacks sing all day, and not well."};
// Its length, 23, is prime as well, so `smallTalk` can treat both lists alike. Keep it prime when
// adding sentences.
const std::vector<const char*> allianceTalk = {"Who joins me for a hunt tonight?",
                                               "My gates are open to everyone who needs shelter.",
                                               "Somebody is scouting me. I hope it is one of you.",
                                               "Thanks for the help with my college.",
                                               "I can send food to whoever runs short.",
                                               "Well fought, everyone!",
                                               "If you are attacked, write here first.",
                                               "My horses need a rest. I will ride again tomorrow.",
                                               "Save your speed-ups for the castle.",
                                               "I owe you all a barrel of cider.",
                                               "Has anyone counted our enemies lately?",
                                               "My research is done at last.",
                                               "The infirmary is full, so I stay at home today.",
                                               "We grow stronger every day.",
                                               "Who has soldiers to spare for a rally?",
                                               "There is always a light in my embassy for you.",
                                               "My builders are faster now that you help them.",
                                               "I found a rich field, but the way is long.",
                                               "Keep your troops at home tonight. It is too quiet.",
                                               "My watchtower saw riders, but they turned back.",
                                               "It is good to have friends behind the next hill.",
                                               "Next time we bring more archers.",
                                               "Good hunting, friends!"};

/// Returns the lords who write in a channel: allies in that of the alliance, neighbours in that of the kingdom.
std::vector<ExLiteUser> talkers(Session& session, int channel) {
    // Every other number is treated as the kingdom's channel here, so callers leave it to
    // `channelOf` to turn down an unknown one. The list may be empty, which they must check before
    // they pick a lord by remainder.
    if (channel == Alliance) return alliances::allies(session);
    std::vector<ExLiteUser> lords;
    for (const std::string& uid : neighbours(talkingNeighbours, kingdomOf(session.player()))) lords.push_back(neighbour(uid));
    return lords;
}

// The time comes from `worldTime()`, so a caller that wants an earlier line has to hold an
// `AtTime` during the call. The alliance data stay unset for a lord without an alliance.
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

/// Returns the id of the player's channel as in `kept::Channels`; -1 if the channel is not open to him.
int idOf(Session& session, int channel) {
    const kept::Alliance* alliance = channel == Alliance ? alliances::own(session) : nullptr;
    // Kingdom 1 gets the id 0, and an alliance keeps its own id. Both are keys of the same maps,
    // so the two ranges must not overlap. The alliance channel of a player without an alliance
    // ends at -1, and so does a number that is no channel, such as 5.
    return alliance ? alliance->id() : channel == Country ? kingdomOf(session.player()) - 1 : -1;
}

/// Returns the next line that one of these lords writes without an occasion.
ExChatInfo smallTalk(Session& session, int channel, const std::vector<ExLiteUser>& lords) {
    const auto& talk = channel == Alliance ? allianceTalk : kingdomTalk;
    // The distance between the first sentences of two channels with successive ids.
    constexpr int shift = 7;
    const int id = idOf(session, channel);
    // The counter is kept apart from the lines, so deleting old lines does not make the sentences
    // start over. With id 2, the first turn is 2 * 7 + 0 = 14 and the next one 15. The id must not
    // be negative, because the turn is used as an index; both callers have ruled that out before.
    const int turn = id * shift + (*session.realm().of<kept::Channels>().mutable_made_up())[id]++;
    const auto next = static_cast<std::size_t>(turn);
    // Lord and sentence come from the same turn by different remainders. With 12 lords, turn 0
    // gives lord 0 and sentence 0, while turn 23 gives sentence 0 again but lord 11. An empty
    // `lords` would mean a division by zero.
    return lineOf(session.realm(), lords[next % lords.size()], channel, talk[next % talk.size()]);
}

/// Returns null for a channel that is not open to the player. A new channel is filled with made-up earlier lines by other lords.
DsePushChat* channelOf(Session& session, int channel) {
    constexpr int pause = 240;
    const int id = idOf(session, channel);
    if (id < 0) return nullptr;
    auto& channels = *session.realm().of<kept::Channels>().mutable_lines();
    // This has to come before `channels[id]`, which creates the entry, so that a channel is filled
    // only once.
    if (channels.count(id)) return &channels[id];
    DsePushChat& lines = channels[id];
    const std::vector<ExLiteUser> lords = talkers(session, channel);
    // Goes from the oldest line to the newest, because `letLordsTalk` and `tellPast` expect the
    // latest line at the end. The first line is 45 * 240 = 10,800 seconds old and the last one
    // 240. If there are no lords, the channel is created empty and later calls leave it so.
    for (int age = lords.empty() ? 0 : pastLines; age > 0; --age) {
        // Has to end with each pass, because the next pass computes its own moment from the
        // `worldTime()` that holds outside the loop.
        const AtTime moment(worldTime() - pause * age);
        *lines.add_infos() = smallTalk(session, channel, lords);
    }
    return &lines;
}

// The type of the line selects the channel. A line for a channel that is not open to the player is
// dropped without a message.
void publish(Session& session, const ExChatInfo& line) {
    DsePushChat* channel = channelOf(session, line.type());
    if (!channel) return;
    *channel->add_infos() = line;
    // One deletion is enough, because lines are added here one at a time and a new channel starts
    // with fewer than the limit. The oldest line is at index 0.
    if (channel->infos_size() > keptLines) channel->mutable_infos()->DeleteSubrange(0, 1);
    DsePushChat push;
    *push.add_infos() = line;
    session.pushAfter(push);
}

/// Publishes a line that the player has written, and sends it back to him.
void say(Session& session, const DceChat& said) {
    // An empty or overlong text is dropped without an answer. The length is that of the UTF-8
    // text, not its number of bytes.
    if (said.content().empty() || engine::utf8::length(said.content()) > rules::longestChatLine) return;
    ExChatInfo line = lineOf(session.realm(), alliances::lordOf(session.player()), said.type(), said.content());
    line.set_subtype(said.subtype());
    line.set_language(said.language());
    line.set_sendtime(said.sendtime());
    line.set_mailid(said.mailid());
    publish(session, line);
    if (said.subtype() != Ordinary) return;
    // A player has a single coming reply. A second line before it is due overwrites time and
    // channel, so a quick series of lines gets one answer, in the channel of the last.
    kept::ComingReply& reply = session.player().of<kept::ComingReply>();
    reply.set_due(worldTime() + replyDelay);
    reply.set_channel(said.type());
}

void letNeighbourReply(Session& session) {
    static const char* const replies[] = {"Good day to you, ", "Good to hear from you, ", "Good to see you, "};
    kept::ComingReply& reply = session.player().of<kept::ComingReply>();
    if (!session.isReady() || !reply.has_due() || reply.due() > worldTime()) return;
    // Dates the reply to the moment at which it was due, even if the tick comes later.
    const AtTime moment(static_cast<int>(reply.due()));
    // Taken before the due time is cleared, since it also picks lord and greeting: 1000 with 12
    // lords gives lord 1000 % 12 = 4 and greeting 1000 % 3 = 1, "Good to hear from you".
    const auto turn = static_cast<std::size_t>(reply.due());
    // Cleared before the lords are looked up, so that a reply that nobody can write is given up
    // instead of being tried again on the next tick.
    reply.clear_due();
    const std::vector<ExLiteUser> lords = talkers(session, reply.channel());
    if (lords.empty()) return;
    publish(session, lineOf(session.realm(), lords[turn % lords.size()], reply.channel(),
                            replies[turn % std::size(replies)] + session.player().name + "!"));
}

/// Lets lords write without an occasion every few minutes. After an absence, they have done so only during the last half hour.
void letLordsTalk(Session& session) {
    constexpr int shortestPause = 5 * minute, variation = 10 * minute, recently = 30 * minute;
    if (!session.isReady()) return;
    for (const int type : {Country, Alliance}) {
        const DsePushChat* channel = channelOf(session, type);
        if (!channel) continue;
        // In an alliance that a player has founded, the first other member writes at once.
        int next = worldTime();
        if (!channel->infos().empty()) {
            // If the last line is ten hours old, counting starts 30 minutes ago. Each call writes
            // at most one line per channel, so the rest of that half hour is filled by the
            // following ticks.
            const int last = std::max(static_cast<int>(channel->infos().rbegin()->time()), worldTime() - recently);
            // The pause starts anew with any line in the channel, the player's included. A chance
            // value of 1250 gives 1250 % 600 = 50, hence a pause of 350 seconds.
            next = last + shortestPause + static_cast<int>(Land::chance(last) % variation);
        }
        if (next > worldTime()) continue;
        const std::vector<ExLiteUser> lords = talkers(session, type);
        if (lords.empty()) continue;
        const AtTime moment(next);
        publish(session, smallTalk(session, type, lords));
    }
}

int tellPast(Session& session, const DceChatRecord& request, DseChatRecord& reply) {
    reply.set_type(request.type());
    const DsePushChat* channel = channelOf(session, request.type());
    // The indices are ages: 0 is the latest line, and `endindex` is included. With 45 lines, a
    // request for 40 to 59 returns the five oldest, from `infos(4)` down to `infos(0)`. A closed
    // channel gives an empty page that is still granted.
    for (int age = std::max(0, request.startindex()); channel && age <= request.endindex() && age < channel->infos_size(); ++age)
        *reply.add_infos() = channel->infos(channel->infos_size() - 1 - age);
    return Granted;
}

std::string proclaim(Session& session, engine::Dictionary* params) {
    PlayerState& player = session.player();
    const bool paysGold = params->boolForKey("usePoint");
    const auto price = std::int64_t(constant("notice", noticePriceConstant));
    // Both ways of paying are checked before anything is deducted, so neither gold nor heralds
    // fall below zero. A missing herald is reported with the same text as missing gold.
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

// Constructing these objects connects the functions above to messages, ticks and commands. `say`,
// `proclaim` and the two tick functions are not called directly anywhere in this file.
const Answers<DceChat, void> saying(say);
const Answers<DceChatRecord, DseChatRecord> past(tellPast);
const OnTick replying(letNeighbourReply), talking(letLordsTalk);
const Constants noticesOpen("function_on2", 4, "1");
const Command proclaiming("chat.notice", proclaim);

}

void tellLatestChat(Session& session) {
    for (const int channel : {Country, Alliance}) {
        // Leaves out the alliance for a player who has none. For a new channel, this call also
        // makes up the earlier lines that the page then shows.
        if (!channelOf(session, channel)) continue;
        DceChatRecord request;
        request.set_type(channel);
        request.set_startindex(0);
        // The end index is included, so 0 to 19 makes 20 lines.
        request.set_endindex(heardAtOnce - 1);
        DseChatRecord page;
        page.set_ret(tellPast(session, request, page));
        session.pushAfter(page);
    }
}

}
