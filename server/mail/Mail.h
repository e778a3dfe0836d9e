#pragma once

#include <array>
#include <string>

class DseMailPush;
class ExLiteUser;
class ExMail;
class ExMail4ChatData;

namespace server {

class Session;
struct PlayerState;

/// The mail types that have data of their own, such as the losses in a battle. All other types have only a title, a text and a reward.
enum MailType {
    Letter,
    AllianceLetter,
    Notice,
    MonsterFights,
    CampReport,
    Gatherings,
    BattleReport,
    ScoutReport,
    ScoutedReport,
    Deliveries
};

/// The kind of battle in a report. The client words the outcome accordingly.
enum FightType { FieldFight = 1, CityFight = 2 };

/// Adds an unread mail to the mailbox, with an id and, unless it has one, the present time. Monster fights, gatherings and
/// deliveries are added to the existing mail of their type, and a letter to the conversation with its sender.
ExMail& fileMail(PlayerState& player, const ExMail& mail);
/// Files the mail like `fileMail`, and returns the push for the client.
DseMailPush fileAndReport(PlayerState& player, const ExMail& mail);
/// Files the mail like `fileMail`, and notifies the client.
void deliverMail(Session& session, const ExMail& mail);

/// Returns a system notice with these texts.
ExMail noticeOf(int titleId, int messageId);
/// Adds items, written as "item;count|…", to the mail's reward.
void attachItems(ExMail& mail, const std::string& items);
/// Returns a conversation with this lord, without any lines. If no neighbour has the given user id, the mail has no sender.
ExMail letterFrom(const ExLiteUser& lord, MailType type = Letter);
ExMail letterFrom(const std::string& uid, MailType type = Letter);
ExMail4ChatData& addLine(ExMail& letter, const std::string& writerUid, const std::string& text);

/// Sends a line that the player has written, and sets the letter's id to that of the conversation. If it is a `Letter`, another player
/// receives it; a neighbour replies soon. Returns `Granted` or the reason for the refusal.
int sendLetter(Session& session, ExMail& letter, const std::string& text);

/// Returns the numbers of unread conversations, reports and notices.
std::array<int, 3> unreadMails(const PlayerState& player);

}
