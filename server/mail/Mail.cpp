#include "server/mail/Mail.h"

#include <algorithm>
#include <cstdlib>

#include "DceMailOpt.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseMailOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"

namespace server {

namespace {
enum Code {
    Write = 1,
    List = 11,
    Read,
    OpenConversation = 14,
    Save = 21,
    Unsave,
    MarkRead,
    MarkGroupRead,
    TakeReward,
    Delete = 31,
    DeleteGroup
};
enum Type { Letter = 0, Notice = 2 };
constexpr int pageSize = 10;
constexpr size_t mostLetters = 200, longestLine = 1000;

int now() { return int(engine::clock::seconds()); }
int groupOf(const ExMail& mail) { return mail.type() == Letter ? 0 : mail.type() == Notice ? 2 : 1; }
bool canGo(const ExMail& mail) { return !mail.haslock() && (mail.rewardstatus() || !mail.has_reward()); }

/// The inbox shows a mail without what it holds.
ExMail lineOf(ExMail mail) {
    mail.clear_chatmail();
    return mail;
}

ExMail* find(PlayerState& player, int id) {
    const auto mail = player.mails.find(id);
    return mail == player.mails.end() ? nullptr : &mail->second;
}

void listPage(const PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    std::vector<const ExMail*> group;
    for (const auto& [id, mail] : player.mails)
        if (groupOf(mail) == request.mailgroup()) group.push_back(&mail);
    std::stable_sort(group.begin(), group.end(), [](const ExMail* a, const ExMail* b) { return a->time() > b->time(); });
    const size_t first = size_t(std::max(0, request.page())) * pageSize;
    for (size_t i = first; i < std::min(first + pageSize, group.size()); ++i) *reply.add_mail() = lineOf(*group[i]);
    reply.set_page(request.page());
    reply.set_mailgroup(request.mailgroup());
}

// Letters

ExMail* conversation(PlayerState& player, const std::string& partner) {
    for (auto& [id, mail] : player.mails)
        if (mail.type() == Letter && mail.senderid() == partner) return &mail;
    return nullptr;
}

ExMail4ChatData& addLine(ExMail& mail, const std::string& writer, const std::string& text) {
    ExMail4ChatData& line = *mail.mutable_chatmail()->add_content();
    line.set_userid(writer);
    line.set_time(now());
    line.mutable_chat()->set_content(text);
    mail.set_time(now());
    mail.set_totalchatcnt(mail.chatmail().content_size());
    return line;
}

int write(PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    DseGetUserInfo partner;
    fillNeighbour(request.taruserid(), partner);
    if (partner.userid().empty() || request.contents().empty() || request.contents().size() > longestLine) return NotNow;
    ExMail* mail = conversation(player, partner.userid());
    if (!mail) {
        if (player.mails.size() >= mostLetters) return NotNow;
        const int id = player.mails.empty() ? 1 : player.mails.rbegin()->first + 1;
        mail = &player.mails[id];
        mail->set_id(id);
        mail->set_type(Letter);
        mail->set_senderid(partner.userid());
        mail->set_sendername(partner.name());
        mail->set_senderpic(partner.pic());
        mail->mutable_chatmail()->set_frdid(partner.userid());
        mail->mutable_chatmail()->set_frdname(partner.name());
        mail->mutable_chatmail()->set_frdpic(partner.pic());
    }
    const ExMail4ChatData line = addLine(*mail, player.uid, request.contents());
    ExMail& sent = *reply.add_mail();
    sent = *mail;
    sent.mutable_chatmail()->clear_content();
    *sent.mutable_chatmail()->add_content() = line;
    return Granted;
}

/// Ten lines, from the latest page back.
int open(PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    const ExMail* mail = request.has_taruserid() ? conversation(player, request.taruserid()) : find(player, request.mailid());
    if (!mail) return Granted;
    const auto& lines = mail->chatmail().content();
    const int last = lines.size() - std::max(0, request.page()) * pageSize;
    ExMail& page = *reply.add_mail();
    page = *mail;
    page.mutable_chatmail()->clear_content();
    for (int i = std::max(0, last - pageSize); i < last; ++i) *page.mutable_chatmail()->add_content() = lines[i];
    return Granted;
}

// Rewards and the rest

int takeReward(PlayerState& player, ExMail& mail, DseMailOpt& reply) {
    if (!mail.has_reward() || mail.rewardstatus()) return NotNow;
    if (mail.reward().money_size()) player.gold += mail.reward().money(0);
    for (const ExBagItem& item : mail.reward().item()) player.items[item.id()] += item.count();
    mail.set_rewardstatus(1);
    *reply.add_mail() = mail;
    return Granted;
}

int onMail(PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    ExMail* mail = find(player, request.mailid());
    if (!mail) return NotNow;
    switch (request.type()) {
        case Save: mail->set_haslock(1); return Granted;
        case Unsave: mail->set_haslock(0); return Granted;
        case MarkRead: mail->set_unread(0); return Granted;
        case TakeReward: return takeReward(player, *mail, reply);
        default: return NotNow;
    }
}

int act(PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    switch (request.type()) {
        case Write: return write(player, request, reply);
        case List: listPage(player, request, reply); return Granted;
        case Read:
            for (const int id : request.mailids())
                if (ExMail* mail = find(player, id)) {
                    mail->set_unread(0);
                    *reply.add_mail() = *mail;
                }
            return Granted;
        case OpenConversation: return open(player, request, reply);
        case MarkGroupRead:
            for (auto& [id, mail] : player.mails)
                if (groupOf(mail) == request.mailgroup()) mail.set_unread(0);
            return Granted;
        case Delete:
            for (const int id : request.mailids())
                if (const ExMail* mail = find(player, id); mail && canGo(*mail)) player.mails.erase(id);
            return Granted;
        case DeleteGroup:
            for (auto mail = player.mails.begin(); mail != player.mails.end();)
                mail = groupOf(mail->second) == request.mailgroup() && canGo(mail->second) ? player.mails.erase(mail) : std::next(mail);
            return Granted;
        default: return onMail(player, request, reply);
    }
}

int answer(Session& session, const DceMailOpt& request, DseMailOpt& reply) {
    const int result = act(session.player(), request, reply);
    for (const int count : unreadMails(session.player())) reply.add_unread(count);
    reply.set_total(int(session.player().mails.size()));
    return result;
}

const Answers<DceMailOpt, DseMailOpt> mails(answer);
}

std::map<int, ExMail> firstMails() {
    std::map<int, ExMail> mails;
    const auto notice = [&mails](int id, int title, int text) -> ExMail& {
        ExMail& mail = mails[id];
        mail.set_id(id);
        mail.set_type(Notice);
        mail.set_titleid(title);
        mail.set_messageid(text);
        mail.set_unread(1);
        mail.set_time(now() - 600 * id);
        return mail;
    };
    const auto add = [](ExMail& mail, int itemId, int count) {
        ExBagItem& item = *mail.mutable_reward()->add_item();
        item.set_id(itemId);
        item.set_count(count);
    };
    ExMail& welcome = notice(1, 105901, 105902);
    welcome.mutable_reward()->add_money(100);
    add(welcome, 200201, 5);
    add(notice(2, 105903, 105904), 200202, 2);

    const std::string friendId = neighbours(1).front();
    DseGetUserInfo profile;
    fillNeighbour(friendId, profile);
    ExMail& letter = mails[3];
    letter.set_id(3);
    letter.set_type(Letter);
    letter.set_senderid(friendId);
    letter.set_sendername(profile.name());
    letter.set_senderpic(profile.pic());
    letter.set_unread(1);
    letter.mutable_chatmail()->set_frdid(friendId);
    letter.mutable_chatmail()->set_frdname(profile.name());
    letter.mutable_chatmail()->set_frdpic(profile.pic());
    addLine(letter, friendId, "Greetings, neighbour! If you ever need help with your walls, write to me.");
    return mails;
}

std::array<int, 3> unreadMails(const PlayerState& player) {
    std::array<int, 3> counts{};
    for (const auto& [id, mail] : player.mails) counts[size_t(groupOf(mail))] += mail.unread() > 0;
    return counts;
}

}
