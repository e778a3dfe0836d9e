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

DceMailOpt onMail(int code, const std::string& mailId) {
    DceMailOpt message = ask(code);
    message.set_mailid(text::toInt(mailId));
    return message;
}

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

void save(int code, const std::string& mailId) {
    DceMailOpt message = onMail(code, mailId);
    message.set_page(0);
    send(message);
}
}

void sendMail(const std::string& userId, const std::string& userName, const std::string& text, const std::string& conversationId) {
    send(letter(op::mail::Write, userId, userName, text, conversationId));
}

void sendAllianceMail(const std::string& allianceId, const std::string& userId, const std::string& userName, const std::string& text,
                      const std::string& conversationId) {
    DceMailOpt message = letter(op::mail::WriteToAlliance, userId, userName, text, conversationId);
    message.set_allianceid(text::toInt(allianceId));
    send(message);
}

void mails(MailGroup group, int page) {
    DceMailOpt message = onGroup(op::mail::List, group);
    message.set_page(page);
    send(message);
}

void readMails(const std::vector<std::string>& mailIds) { send(onMails(op::mail::Read, mailIds)); }

void allianceConversation(Callback* callback) { send(ask(op::mail::OpenAllianceConversation), callback); }

void conversation(const std::string& userId, Callback* callback) {
    DceMailOpt message = ask(op::mail::OpenConversation);
    message.set_taruserid(userId);
    send(message, callback);
}

void olderLines(const std::string& mailId, int page) {
    DceMailOpt message = onMail(op::mail::OpenConversation, mailId);
    message.set_page(page);
    message.set_mailgroup(static_cast<int>(MailGroup::System));
    send(message);
}

void sharedReport(const std::string& mailId, const std::string& userId, Callback* callback) {
    DceMailOpt message = onMail(op::mail::ReadShared, mailId);
    message.set_taruserid(userId);
    send(message, callback);
}

void saveMail(const std::string& mailId) { save(op::mail::Save, mailId); }

void unsaveMail(const std::string& mailId) { save(op::mail::Unsave, mailId); }

void markRead(const std::string& mailId) { send(onMail(op::mail::MarkRead, mailId)); }

void markAllRead(MailGroup group) { send(onGroup(op::mail::MarkGroupRead, group)); }

void takeMailReward(const std::string& mailId) { send(onMail(op::mail::TakeReward, mailId)); }

void deleteMails(const std::vector<std::string>& mailIds, Callback* callback) {
    if (!mailIds.empty()) send(onMails(op::mail::Delete, mailIds), callback);
}

void deleteAllMails(MailGroup group) { send(onGroup(op::mail::DeleteGroup, group)); }

void supportQuestions() {
    DceGMMail message;
    message.set_type(op::support::List);
    send(message);
}

void askSupport(const std::string& title, const std::string& text) {
    DceGMMail message;
    message.set_type(op::support::Ask);
    message.set_title(title);
    message.set_content(text);
    send(message);
}

}
