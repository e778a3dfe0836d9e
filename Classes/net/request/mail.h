#pragma once

#include <string>
#include <vector>

#include "Classes/net/Outcome.h"

/// Requests about mails and conversations, and questions to the game masters. Mail ids are strings, as in the model.
namespace game::request {

enum class MailGroup { Conversations = 0, Reports = 1, System = 2, Saved = 3 };

/// Sends a mail to a player. `conversationId` is the conversation that the mail continues, if it is known. For a text that the player has
/// typed, use `MailController::sendMail`, which rejects blank texts.
void sendMail(const std::string& userId, const std::string& userName, const std::string& text, const std::string& conversationId = "",
              const Outcome& outcome = {});
void sendAllianceMail(const std::string& allianceId, const std::string& userId, const std::string& userName, const std::string& text,
                      const std::string& conversationId = "", const Outcome& outcome = {});

void mails(MailGroup group, int page, const Outcome& outcome = {});
/// Requests the contents of these mails, of which the lists contain only a part.
void readMails(const std::vector<std::string>& mailIds, const Outcome& outcome = {});
void allianceConversation(const Outcome& outcome);
void conversation(const std::string& userId, const Outcome& outcome);
/// Requests a page of a conversation's messages or of a grouped report's entries. Page 0 is the newest.
void olderLines(const std::string& mailId, int page, const Outcome& outcome = {});
/// Requests a report that another player has shared in the chat. The success handler receives the report, or null if it no longer exists.
void sharedReport(const std::string& mailId, const std::string& userId, const Outcome& outcome);

void saveMail(const std::string& mailId, const Outcome& outcome = {});
void unsaveMail(const std::string& mailId, const Outcome& outcome = {});
void markRead(const std::string& mailId, const Outcome& outcome = {});
void markAllRead(MailGroup group, const Outcome& outcome = {});
void takeMailReward(const std::string& mailId, const Outcome& outcome = {});
/// Deletes these mails. Sends no request if the list is empty.
void deleteMails(const std::vector<std::string>& mailIds, const Outcome& outcome = {});
void deleteAllMails(MailGroup group, const Outcome& outcome = {});

/// Requests the questions that the player has sent to the game masters, with the answers.
void supportQuestions(const Outcome& outcome = {});
void askSupport(const std::string& title, const std::string& text, const Outcome& outcome = {});

}
