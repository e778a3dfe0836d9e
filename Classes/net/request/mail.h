#pragma once

#include <string>
#include <vector>

namespace engine {
class Callback;
}

/// Mails, conversations, and questions to the game masters. Mail ids are the texts that the model keeps.
namespace game::request {

enum class MailGroup { Conversations = 0, Reports = 1, System = 2, Saved = 3 };

/// `conversationId` "" starts a new mail.
void sendMail(const std::string& userId, const std::string& userName, const std::string& text, const std::string& conversationId = "");
void sendAllianceMail(const std::string& allianceId, const std::string& userId, const std::string& userName, const std::string& text,
                      const std::string& conversationId = "");

void mails(MailGroup group, int page);
/// Whole contents.
void readMails(const std::vector<std::string>& mailIds);
void allianceConversation(engine::Callback* callback);
void conversation(const std::string& userId, engine::Callback* callback);
/// Older lines of a conversation, or entries of a grouped report.
void olderLines(const std::string& mailId, int page);
/// A report that another player shared in chat. The callback gets it decoded.
void sharedReport(const std::string& mailId, const std::string& userId, engine::Callback* callback);

void saveMail(const std::string& mailId);
void unsaveMail(const std::string& mailId);
void markRead(const std::string& mailId);
void markAllRead(MailGroup group);
void takeMailReward(const std::string& mailId);
/// Nothing is sent for an empty list.
void deleteMails(const std::vector<std::string>& mailIds, engine::Callback* callback = nullptr);
void deleteAllMails(MailGroup group);

/// The player's questions to the game masters, with answers.
void supportQuestions();
void askSupport(const std::string& title, const std::string& text);

}
