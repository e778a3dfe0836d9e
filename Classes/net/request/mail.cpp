/*
 * Builds and sends the requests about mails, conversations and questions to the game masters.
 * Small helpers each prepare a `DceMailOpt` for one kind of target: a single mail, several mails,
 * a whole group or a letter to a player. The public functions choose the operation code, add what
 * is left, such as a page, and call `send`. Questions to the game masters use a separate message
 * type with its own codes.
 */
#include "Classes/net/request/mail.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/send.h"
#include "DceGMMail.pb.h"
#include "DceMailOpt.pb.h"

namespace game::request {

namespace {
DceMailOpt ask(int code) {
    DceMailOpt message;
    message.set_type(code);
    return message;
}

// Mail ids are strings in the model but numbers in the message, so they are converted here.
DceMailOpt onMail(int code, const std::string& mailId) {
    DceMailOpt message = ask(code);
    message.set_mailid(text::toInt(mailId));
    return message;
}

// Fills the repeated field `mailids`, not the single `mailid` that `onMail` sets. Order and
// duplicates are kept.
DceMailOpt onMails(int code, const std::vector<std::string>& mailIds) {
    DceMailOpt message = ask(code);
    for (const std::string& mailId : mailIds) message.add_mailids(text::toInt(mailId));
    return message;
}

DceMailOpt onGroup(int code, MailGroup group) {
    DceMailOpt message = ask(code);
    message.set_mailgroup(static_cast<int>(group));
    return message;
}

// A conversation is addressed by a mail id, so `conversationId` goes into `mailid`. The group is
// 0, the value of `MailGroup::Conversations`. The alliance id is 0 until `sendAllianceMail`
// replaces it.
DceMailOpt letter(int code, const std::string& userId, const std::string& userName, const std::string& text,
                  const std::string& conversationId) {
    DceMailOpt message = onMail(code, conversationId);
    message.set_page(0);
    message.set_mailgroup(0);
    message.set_taruserid(userId);
    message.set_tarusername(userName);
    message.set_allianceid(0);
    message.set_contents(text);
    return message;
}

// Saving and unsaving send the same fields and differ only in the code.
void save(int code, const std::string& mailId, const Outcome& outcome) {
    DceMailOpt message = onMail(code, mailId);
    message.set_page(0);
    send(message, outcome);
}
}

void sendMail(const std::string& userId, const std::string& userName, const std::string& text, const std::string& conversationId,
              const Outcome& outcome) {
    send(letter(op::mail::Write, userId, userName, text, conversationId), outcome);
}

void sendAllianceMail(const std::string& allianceId, const std::string& userId, const std::string& userName, const std::string& text,
                      const std::string& conversationId, const Outcome& outcome) {
    DceMailOpt message = letter(op::mail::WriteToAlliance, userId, userName, text, conversationId);
    // Replaces the 0 from `letter`, so this must come after that call.
    message.set_allianceid(text::toInt(allianceId));
    send(message, outcome);
}

void mails(MailGroup group, int page, const Outcome& outcome) {
    DceMailOpt message = onGroup(op::mail::List, group);
    message.set_page(page);
    send(message, outcome);
}

void readMails(const std::vector<std::string>& mailIds, const Outcome& outcome) { send(onMails(op::mail::Read, mailIds), outcome); }

void allianceConversation(const Outcome& outcome) { send(ask(op::mail::OpenAllianceConversation), outcome); }

// Shares its code with `olderLines`. This function identifies the conversation by the other player
// and sets no page, while `olderLines` uses the mail id and a page.
void conversation(const std::string& userId, const Outcome& outcome) {
    DceMailOpt message = ask(op::mail::OpenConversation);
    message.set_taruserid(userId);
    send(message, outcome);
}

void olderLines(const std::string& mailId, int page, const Outcome& outcome) {
    DceMailOpt message = onMail(op::mail::OpenConversation, mailId);
    message.set_page(page);
    // The group is `System`, which is 2, for conversations and grouped reports alike.
    message.set_mailgroup(static_cast<int>(MailGroup::System));
    send(message, outcome);
}

// Needs both ids: the mail id names the report, and `userId` names the player who shared it.
void sharedReport(const std::string& mailId, const std::string& userId, const Outcome& outcome) {
    DceMailOpt message = onMail(op::mail::ReadShared, mailId);
    message.set_taruserid(userId);
    send(message, outcome);
}

void saveMail(const std::string& mailId, const Outcome& outcome) { save(op::mail::Save, mailId, outcome); }

void unsaveMail(const std::string& mailId, const Outcome& outcome) { save(op::mail::Unsave, mailId, outcome); }

void markRead(const std::string& mailId, const Outcome& outcome) { send(onMail(op::mail::MarkRead, mailId), outcome); }

void markAllRead(MailGroup group, const Outcome& outcome) { send(onGroup(op::mail::MarkGroupRead, group), outcome); }

// `onlyOnce` is applied here, but not to the other mail requests, which pass `outcome` on
// unchanged.
void takeMailReward(const std::string& mailId, const Outcome& outcome) { send(onMail(op::mail::TakeReward, mailId), onlyOnce(outcome)); }

void deleteMails(const std::vector<std::string>& mailIds, const Outcome& outcome) {
    // With an empty list, `outcome` is not used either, so a caller must not wait for its
    // handlers.
    if (!mailIds.empty()) send(onMails(op::mail::Delete, mailIds), outcome);
}

void deleteAllMails(MailGroup group, const Outcome& outcome) { send(onGroup(op::mail::DeleteGroup, group), outcome); }

void supportQuestions(const Outcome& outcome) {
    DceGMMail message;
    message.set_type(op::support::List);
    send(message, outcome);
}

// Neither the title nor the text is checked here, so blank ones are sent as they are.
void askSupport(const std::string& title, const std::string& text, const Outcome& outcome) {
    DceGMMail message;
    message.set_type(op::support::Ask);
    message.set_title(title);
    message.set_content(text);
    send(message, outcome);
}

}
