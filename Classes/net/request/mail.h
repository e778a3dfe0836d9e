#pragma once

#include <string>
#include <vector>

#include "Classes/net/Outcome.h"

/// Mails, conversations, and questions to the game masters. Mail ids are the texts that the model keeps.
namespace game::request {

enum class MailGroup { Conversations = 0, Reports = 1, System = 2, Saved = 3 };

/// `conversationId` "" starts a new mail. For what a player has typed, `MailController::sendMail` looks first whether it says anything.
void sendMail(const std::string& userId, const std::string& userName, const std::string& text, const std::string& conversationId = "",
              const Outcome& outcome = {});
void sendAllianceMail(const std::string& allianceId, const std::string& userId, const std::string& userName, const std::string& text,
                      const std::string& conversationId = "", const Outcome& outcome = {});

void mails(MailGroup group, int page, const Outcome& outcome = {});
/// Whole contents.
void readMails(const std::vector<std::string>& mailIds, const Outcome& outcome = {});
void allianceConversation(const Outcome& outcome);
void conversation(const std::string& userId, const Outcome& outcome);
/// Older lines of a conversation, or entries of a grouped report.
void olderLines(const std::string& mailId, int page, const Outcome& outcome = {});
/// A report that another player shared in chat. The answer is the report, decoded.
void sharedReport(const std::string& mailId, const std::string& userId, const Outcome& outcome);

void saveMail(const std::string& mailId, const Outcome& outcome = {});
void unsaveMail(const std::string& mailId, const Outcome& outcome = {});
void markRead(const std::string& mailId, const Outcome& outcome = {});
void markAllRead(MailGroup group, const Outcome& outcome = {});
void takeMailReward(const std::string& mailId, const Outcome& outcome = {});
/// Nothing is sent for an empty list.
void deleteMails(const std::vector<std::string>& mailIds, const Outcome& outcome = {});
void deleteAllMails(MailGroup group, const Outcome& outcome = {});

/// The player's questions to the game masters, with answers.
void supportQuestions(const Outcome& outcome = {});
void askSupport(const std::string& title, const std::string& text, const Outcome& outcome = {});

}
