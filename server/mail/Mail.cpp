/*
 * Keeps the players' mailboxes: it files mails, answers the client's mail requests and carries
 * letters between lords. Whatever is stored here passes through `fileMail`, which either adds the
 * news to an existing mail or stores it under a new id, and then updates its time and counts.
 * Replies and pushes are built from copies that are cut to a page, stripped of their entries or
 * reduced to the new lines, so the stored mail stays whole. A letter to a lord who is not a player
 * leaves a due time in the mailbox, and the tick handler later turns that into an answer, filed in
 * the same way.
 */
#include "server/mail/Mail.h"

#include <algorithm>

#include "Classes/model/rules/limits.h"
#include "Classes/net/operations.h"
#include "DceMailOpt.pb.h"
#include "DseMailOpt.pb.h"
#include "DseMailPush.pb.h"
#include "engine/base/Utf8.h"
#include "server/Answers.h"
#include "server/Hooks.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/mail/Mailbox.pb.h"
#include "server/worldTime.h"

namespace server {

namespace {
// Requests give a group by these numbers, and the first three also index the counts of
// `unreadMails`, so the order must stay. `Saved` overlaps the others: a locked mail is listed
// there as well as in its own group.
enum Group { Conversations, Reports, Notices, Saved };
constexpr int pageSize = 10, secondsToAnswer = 5;
// Only `sendLetter` checks this number. `fileMail` goes on storing reports, notices and received
// letters beyond it.
constexpr size_t mostMails = 2000;
/// Reasons for a refusal, as ids of the texts that the client shows.
constexpr int noSuchLord = 3601, writesToHimself = 3602, mailboxIsFull = 3603;

bool isConversation(const ExMail& mail) { return mail.type() == Letter || mail.type() == AllianceLetter; }
bool isGrouped(const ExMail& mail) { return mail.type() == MonsterFights || mail.type() == Gatherings || mail.type() == Deliveries; }
// Every type that is neither a conversation nor a `Notice` counts as a report, including numbers
// beyond those in `MailType`. The result is never `Saved`.
int groupOf(const ExMail& mail) { return isConversation(mail) ? Conversations : mail.type() == Notice ? Notices : Reports; }
bool isIn(const ExMail& mail, int group) { return group == Saved ? mail.haslock() : groupOf(mail) == group; }
// Tells whether a mail may be deleted. A locked mail stays, and so does one whose reward has not
// been collected, because the reward exists only in the mail.
bool canGo(const ExMail& mail) { return !mail.haslock() && (mail.rewardstatus() || !mail.has_reward()); }

// Adds up all four lists without looking at the type, since a part that is not set reads as an
// empty list and counts as zero.
int entriesOf(const ExMail& mail) {
    return mail.chatmail().content_size() + mail.monstermail().content_size() + mail.resourcemail().content_size() +
           mail.alntrademail().content_size();
}

// The pointer leads into the player's map, so it must not be used after the mail is erased.
ExMail* find(PlayerState& player, int id) {
    const auto mail = player.mails.find(id);
    return mail == player.mails.end() ? nullptr : &mail->second;
}

/// Returns the mail to which a new one of this type is added; null if it stays on its own.
ExMail* threadOf(PlayerState& player, const ExMail& news) {
    // The types must match first, so a `Letter` and an `AllianceLetter` with the same sender id
    // remain two conversations. In a conversation the sender is the other lord, even for lines
    // that the player wrote.
    for (auto& [id, mail] : player.mails) {
        if (mail.type() != news.type()) continue;
        if (isGrouped(mail) || (isConversation(mail) && mail.senderid() == news.senderid())) return &mail;
    }
    return nullptr;
}

// Appends the old entries to the copy of the new ones and swaps the two lists: with c as news, the
// list b, a becomes c, b, a.
template <class Entries>
void putFirst(Entries& entries, Entries news) {
    news.MergeFrom(entries);
    entries.Swap(&news);
}

/// Adds new entries to a mail. The protocol has the lines of conversations and gatherings with the newest last, all other entries
/// with the newest first.
void join(ExMail& thread, const ExMail& news) {
    // Only the lines are merged, so the thread keeps the name and picture of the lord with whom it
    // began.
    if (news.has_chatmail()) thread.mutable_chatmail()->mutable_content()->MergeFrom(news.chatmail().content());
    if (news.has_resourcemail()) thread.mutable_resourcemail()->MergeFrom(news.resourcemail());
    if (news.has_monstermail()) putFirst(*thread.mutable_monstermail()->mutable_content(), news.monstermail().content());
    if (news.has_alntrademail()) putFirst(*thread.mutable_alntrademail()->mutable_content(), news.alntrademail().content());
}

// Cuts a list down to one page in place. With 14 lines, newest last, page 0 keeps the last 10; for
// page 1, `skipped` is 10, `kept` is 4 and `first` is 0, which leaves the 4 oldest. With the
// newest first, page 1 starts at index 10 instead.
template <class Entries>
void keepPage(Entries& entries, int page, bool isNewestLast) {
    // The page is clamped before it is multiplied, so that a negative one reads as 0 and a huge
    // one does not overflow. A page past the end leaves an empty list.
    const int size = entries.size(), newer = std::clamp(page, 0, size) * pageSize;
    const int skipped = std::min(size, newer), kept = std::min(pageSize, size - skipped);
    const int first = isNewestLast ? size - skipped - kept : skipped;
    // The tail goes first, because deleting the front would shift the indices of the tail.
    entries.DeleteSubrange(first + kept, size - first - kept);
    entries.DeleteSubrange(0, first);
}

/// Returns the mail with one page of its lines or entries; page 0 has the newest.
ExMail pageOf(ExMail mail, int page) {
    // Each part is tested before it is changed, because `mutable_` would create the missing parts
    // and the reply would then claim to have them.
    if (mail.has_chatmail()) keepPage(*mail.mutable_chatmail()->mutable_content(), page, true);
    if (mail.has_resourcemail()) keepPage(*mail.mutable_resourcemail()->mutable_content(), page, true);
    if (mail.has_monstermail()) keepPage(*mail.mutable_monstermail()->mutable_content(), page, false);
    if (mail.has_alntrademail()) keepPage(*mail.mutable_alntrademail()->mutable_content(), page, false);
    return mail;
}

// The inbox

/// Returns the mail without its lines and entries, as listed in the inbox.
ExMail lineOf(ExMail mail) {
    // The number of entries is still known to the receiver from `totalchatcnt`, which `fileMail`
    // has set.
    mail.clear_chatmail();
    mail.clear_monstermail();
    mail.clear_resourcemail();
    mail.clear_alntrademail();
    return mail;
}

// Appends the counts in the order conversations, reports, notices. Call it after the change to the
// mailbox, or the client gets the old numbers.
template <class Message>
void addUnread(const PlayerState& player, Message& message) {
    for (const int count : unreadMails(player)) message.add_unread(count);
}

/// Returns the contents of the push for a filed mail: its header, with only the new lines or entries.
ExMail newsOf(const ExMail& filed, ExMail news) {
    // These values describe the whole thread after filing. A push for the eighth line of a
    // conversation thus holds one line but a `totalchatcnt` of 8.
    news.set_id(filed.id());
    news.set_time(filed.time());
    news.set_unread(filed.unread());
    news.set_totalchatcnt(filed.totalchatcnt());
    return news;
}

void listPage(const PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    std::vector<const ExMail*> group;
    for (const auto& [id, mail] : player.mails)
        if (isIn(mail, request.mailgroup())) group.push_back(&mail);
    // The map is ordered by id, but an old conversation with a new line must move to the top.
    // Mails of the same time stay in the order of their ids.
    std::stable_sort(group.begin(), group.end(), [](const ExMail* a, const ExMail* b) { return a->time() > b->time(); });
    // A negative page reads as page 0. A page past the end starts beyond the group's size, so the
    // loop below adds nothing.
    const size_t first = size_t(std::max(0, request.page())) * pageSize;
    for (size_t i = first; i < std::min(first + pageSize, group.size()); ++i) *reply.add_mail() = lineOf(*group[i]);
    reply.set_page(request.page());
    reply.set_mailgroup(request.mailgroup());
    // The total counts the whole mailbox, not only the requested group.
    reply.set_total(int(player.mails.size()));
    addUnread(player, reply);
}

// Letters

/// Returns the user id of a letter's recipient. The request may contain only his name.
std::string recipientOf(const Realm& realm, const DceMailOpt& request) {
    return request.taruserid().empty() ? alliances::uidOfLordNamed(realm, request.tarusername()) : request.taruserid();
}

ExMail letterToAlliance(const PlayerState& player, const DceMailOpt& request) {
    ExMail letter;
    letter.set_type(AllianceLetter);
    // Without a recipient the letter is kept under the player's own id, which is where `open`
    // looks for it.
    letter.set_senderid(request.taruserid().empty() ? player.uid : request.taruserid());
    letter.set_sendername(request.tarusername());
    letter.mutable_chatmail()->set_frdid(letter.senderid());
    letter.mutable_chatmail()->set_frdname(letter.sendername());
    return letter;
}

int write(Session& session, const DceMailOpt& request, DseMailOpt& reply) {
    Realm& realm = session.realm();
    ExMail letter = request.type() == op::mail::Write ? letterFrom(alliances::lordWithId(realm, recipientOf(realm, request)))
                                                      : letterToAlliance(session.player(), request);
    // On success `sendLetter` has reduced the letter to the new line with the conversation's id,
    // so the reply does not repeat the older lines.
    const int refusal = sendLetter(session, letter, request.contents());
    if (!refusal) *reply.add_mail() = letter;
    return refusal;
}

// Sends the answers that have come due since the last tick.
void answerLetters(Session& session) {
    static const char* const answers[] = {"Well met! May your granaries stay full.", "Gladly. My gates are open to you.",
                                          "I will think it over and send word.", "Ha! You write better than you fight."};
    PlayerState& player = session.player();
    auto& times = *player.of<kept::Mailbox>().mutable_answertimes();
    // Loops over a copy, because entries are erased from the original on the way.
    for (const auto& [id, time] : std::map<int, std::int64_t>(times.begin(), times.end())) {
        if (time > worldTime()) continue;
        // The entry is removed before the conversation is looked up, so that one whose
        // conversation was deleted does not stay for good.
        times.erase(id);
        const ExMail* thread = find(player, id);
        if (!thread) continue;
        const AtTime moment(static_cast<int>(time));
        ExMail letter = letterFrom(thread->senderid());
        // Each exchange adds two lines, so halving the count moves on by one answer: 1, 3 and 5
        // lines give the answers 0, 1 and 2. After the last answer it starts again.
        addLine(letter, thread->senderid(), answers[size_t(entriesOf(*thread)) / 2 % std::size(answers)]);
        deliverMail(session, letter);
    }
}

int open(PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    ExMail wanted;
    wanted.set_type(request.type() == op::mail::OpenAllianceConversation ? AllianceLetter : Letter);
    // Letters to the whole alliance are stored as a conversation under the player's own id.
    wanted.set_senderid(wanted.type() == AllianceLetter ? player.uid : request.taruserid());
    // A mail id takes precedence over the lord. If nothing is found, the request is still granted,
    // with no mail in the reply.
    const ExMail* mail = request.has_mailid() ? find(player, request.mailid()) : threadOf(player, wanted);
    if (mail) *reply.add_mail() = pageOf(*mail, request.page());
    return Granted;
}

// Reading shared reports, collecting rewards, and changing or deleting mails

int readShared(Session& session, const DceMailOpt& request, DseMailOpt& reply) {
    // If the owner is not among the players, the id is looked up in the reader's own mailbox.
    const auto owner = session.realm().players.find(request.taruserid());
    const ExMail* report = find(owner == session.realm().players.end() ? session.player() : owner->second, request.mailid());
    // The request names another player's mail by id alone, so this test is what keeps his letters
    // and notices out of the reply.
    if (report && groupOf(*report) == Reports) *reply.add_mail() = pageOf(*report, 0);
    return Granted;
}

// Pays out a reward once: `rewardstatus` refuses a second request and also lets `canGo` release
// the mail for deletion.
int takeReward(PlayerState& player, ExMail& mail, DseMailOpt& reply) {
    if (!mail.has_reward() || mail.rewardstatus()) return NotNow;
    const ExReward& reward = mail.reward();
    if (reward.money_size()) player.gold += reward.money(0);
    // Stops at the shorter of the two lists, so a reward with fewer or more kinds than the player
    // has does not run past either end.
    for (size_t type = 0; type < std::min(player.resources.size(), size_t(reward.res_size())); ++type)
        player.resources[type] += reward.res(int(type));
    for (const ExBagItem& item : reward.item()) player.items[item.id()] += item.count();
    // Set before the mail is copied into the reply, so that the client sees the reward as
    // collected.
    mail.set_rewardstatus(1);
    *reply.add_mail() = mail;
    return Granted;
}

// Handles the requests about a single mail that must exist. An unknown id and an unknown request
// type are both refused with `NotNow`.
int onMail(PlayerState& player, const DceMailOpt& request, DseMailOpt& reply) {
    ExMail* mail = find(player, request.mailid());
    if (!mail) return NotNow;
    switch (request.type()) {
        case op::mail::Save: mail->set_haslock(1); return Granted;
        case op::mail::Unsave: mail->set_haslock(0); return Granted;
        case op::mail::MarkRead:
            mail->set_unread(0);
            addUnread(player, reply);
            return Granted;
        case op::mail::TakeReward: return takeReward(player, *mail, reply);
        default: return NotNow;
    }
}

int answer(Session& session, const DceMailOpt& request, DseMailOpt& reply) {
    PlayerState& player = session.player();
    switch (request.type()) {
        case op::mail::Write:
        case op::mail::WriteToAlliance: return write(session, request, reply);
        case op::mail::List: listPage(player, request, reply); return Granted;
        case op::mail::Read:
            // Ids without a mail are passed over. Reading does not clear the unread count; that
            // takes `MarkRead` or `MarkGroupRead`.
            for (const int id : request.mailids())
                if (const ExMail* mail = find(player, id)) *reply.add_mail() = pageOf(*mail, 0);
            return Granted;
        case op::mail::OpenAllianceConversation:
        case op::mail::OpenConversation: return open(player, request, reply);
        case op::mail::ReadShared: return readShared(session, request, reply);
        case op::mail::MarkGroupRead:
            for (auto& [id, mail] : player.mails)
                if (isIn(mail, request.mailgroup())) mail.set_unread(0);
            return Granted;
        case op::mail::Delete:
            // Mails that must stay are skipped without a refusal, so the rest of the list is still
            // deleted.
            for (const int id : request.mailids())
                if (const ExMail* mail = find(player, id); mail && canGo(*mail)) player.mails.erase(id);
            return Granted;
        case op::mail::DeleteGroup:
            // `erase` returns the mail after the erased one. Advancing the old iterator after the
            // erasure would be invalid.
            for (auto mail = player.mails.begin(); mail != player.mails.end();)
                mail = isIn(mail->second, request.mailgroup()) && canGo(mail->second) ? player.mails.erase(mail) : std::next(mail);
            return Granted;
        default: return onMail(player, request, reply);
    }
}

const Answers<DceMailOpt, DseMailOpt> mails(answer);
const OnTick answering(answerLetters);
}

// The result refers to the stored mail, so callers can still change it, for instance to mark it as
// read.
ExMail& fileMail(PlayerState& player, const ExMail& news) {
    ExMail* mail = threadOf(player, news);
    if (mail) {
        join(*mail, news);
        mail->set_unread(mail->unread() + 1);
    } else {
        kept::Mailbox& mailbox = player.of<kept::Mailbox>();
        // Ids are not reused after a deletion: if the last id was 7 and the highest mail left is
        // 5, the next is 8. An answer still waiting for a deleted conversation would otherwise
        // reach the wrong one. The highest id in the map counts too, in case `lastid` lags behind
        // it.
        mailbox.set_lastid(std::max(mailbox.lastid(), player.mails.empty() ? 0 : player.mails.rbegin()->first) + 1);
        mail = &(player.mails[mailbox.lastid()] = news);
        mail->set_id(mailbox.lastid());
        mail->set_unread(1);
    }
    // A thread takes the time of the mail filed last, even if that is older than its present time.
    // Mails for the same thread must therefore be filed from oldest to newest.
    mail->set_time(news.has_time() ? news.time() : worldTime());
    mail->set_totalchatcnt(entriesOf(*mail));
    return *mail;
}

// Total and unread counts are taken after filing, so they include the new mail.
DseMailPush fileAndReport(PlayerState& player, const ExMail& mail) {
    DseMailPush push;
    *push.mutable_mail() = newsOf(fileMail(player, mail), mail);
    push.set_total(int(player.mails.size()));
    addUnread(player, push);
    return push;
}

void deliverMail(Session& session, const ExMail& mail) { session.pushAfter(fileAndReport(session.player(), mail)); }

// All checks come before the first change, so a refused letter leaves both mailboxes as they were.
int sendLetter(Session& session, ExMail& letter, const std::string& text) {
    PlayerState& player = session.player();
    const bool isToOneLord = letter.type() == Letter;
    // `letterFrom` leaves the sender empty if it finds no lord.
    if (letter.senderid().empty()) return noSuchLord;
    if (isToOneLord && letter.senderid() == player.uid) return writesToHimself;
    if (player.mails.size() >= mostMails) return mailboxIsFull;
    if (text.empty() || engine::utf8::length(text) > rules::longestLetter) return NotNow;
    addLine(letter, player.uid, text);
    ExMail& filed = fileMail(player, letter);
    // Filing counts the line as unread, but the player wrote it himself. This also marks earlier
    // lines of the conversation as read.
    filed.set_unread(0);
    letter = newsOf(filed, letter);
    if (!isToOneLord) return Granted;
    auto& players = session.realm().players;
    // The other player gets a letter of his own with the writer as its sender, so that it joins
    // his conversation with the writer. For a neighbour only a due time is noted, by conversation:
    // a second letter within the delay moves that time, and both get one answer.
    if (const auto recipient = players.find(letter.senderid()); recipient != players.end()) {
        ExMail received = letterFrom(alliances::lordOf(player));
        addLine(received, player.uid, text);
        fileMail(recipient->second, received);
    } else {
        (*player.of<kept::Mailbox>().mutable_answertimes())[filed.id()] = worldTime() + secondsToAnswer;
    }
    return Granted;
}

ExMail noticeOf(int titleId, int messageId) {
    ExMail mail;
    mail.set_type(Notice);
    mail.set_senderid("100102");
    mail.set_titleid(titleId);
    mail.set_messageid(messageId);
    return mail;
}

void attachItems(ExMail& mail, const std::string& items) {
    // The reward is created inside the loop, so a list without pairs leaves the mail without one
    // and free to be deleted.
    for (const auto& [id, count] : pairs(items)) {
        ExBagItem& item = *mail.mutable_reward()->add_item();
        item.set_id(id);
        item.set_count(count);
    }
}

ExMail letterFrom(const std::string& uid, MailType type) { return letterFrom(neighbour(uid), type); }

ExMail letterFrom(const ExLiteUser& lord, MailType type) {
    ExMail letter;
    letter.set_type(type);
    letter.set_senderid(lord.userid());
    letter.set_sendername(lord.nickname());
    letter.set_senderpic(lord.pic());
    // This also creates the part for the lines, so a conversation counts as having one before
    // `addLine` is called.
    letter.mutable_chatmail()->set_frdid(lord.userid());
    letter.mutable_chatmail()->set_frdname(lord.nickname());
    letter.mutable_chatmail()->set_frdpic(lord.pic());
    return letter;
}

ExMail4ChatData& addLine(ExMail& letter, const std::string& writerUid, const std::string& text) {
    ExMail4ChatData& line = *letter.mutable_chatmail()->add_content();
    line.set_userid(writerUid);
    // The line takes the letter's time if it has one. Date a letter before adding lines to it, or
    // they get the present time.
    line.set_time(letter.has_time() ? letter.time() : worldTime());
    line.mutable_chat()->set_content(text);
    return line;
}

std::array<int, 3> unreadMails(const PlayerState& player) {
    std::array<int, 3> counts{};
    // Counts mails, not lines: a conversation with five unread lines adds one. `groupOf` never
    // returns `Saved`, so the index stays below 3.
    for (const auto& [id, mail] : player.mails) counts[size_t(groupOf(mail))] += mail.unread() > 0;
    return counts;
}

}
