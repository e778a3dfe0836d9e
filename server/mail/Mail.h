#pragma once

#include <array>
#include <string>

class ExLiteUser;
class ExMail;
class ExMail4ChatData;

namespace server {

class Session;
struct PlayerState;

/// The kinds of mail that have a body on the wire.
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

/// What a battle report was fought for; the client words the outcome by it.
enum FightType { FieldFight = 1, CityFight = 2 };

/// Puts a mail into the mailbox, unread, with an id and, unless it has one, the present time. Monster fights, gatherings and
/// deliveries join the mail of their kind, and a letter the conversation with its sender.
ExMail& fileMail(PlayerState& player, const ExMail& mail);
/// The same, and tells the client.
void deliverMail(Session& session, const ExMail& mail);
/// What a notification brings: only the new lines or entries, under the header of the mail that they have joined.
ExMail newsOf(const ExMail& filed, ExMail news);

/// A notice of the system, by its text ids.
ExMail noticeOf(int titleId, int messageId);
/// Adds to the mail's reward: "item;count|…".
void attachItems(ExMail& mail, const std::string& items);
/// A conversation with a lord, or the neighbour with this id, without a line yet; it has no sender when nobody has the id.
ExMail letterFrom(const ExLiteUser& lord, MailType type = Letter);
ExMail letterFrom(const std::string& uid, MailType type = Letter);
ExMail4ChatData& addLine(ExMail& letter, const std::string& writerUid, const std::string& text);

/// Files the player's line in the conversation, whose id the letter gets. Another player finds it among his letters, a neighbour
/// answers soon. Granted, or why not.
int sendLetter(Session& session, ExMail& letter, const std::string& text);

/// Conversations, reports and notices, as the inbox groups them.
std::array<int, 3> unreadMails(const PlayerState& player);

}
