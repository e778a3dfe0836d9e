/*
 * Turns a message from the server into a record for a conversation or chat room. parse() first
 * copies the plain fields, then works out those that depend on them: the id, the text and whether
 * a question is already answered. Last, wordQuestion() replaces the text of invitations,
 * applications and expulsions. The result also depends on the player's own id and kingdom, so the
 * player's data must be loaded before.
 */
#include "Classes/model/mail/MailDialogInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/MailInfo.h"

namespace game {

// The record is autoreleased, so whoever keeps it must retain it or put it into a container that
// does.
MailDialogInfo* MailDialogInfo::create() { return static_cast<MailDialogInfo*>((new MailDialogInfo)->autorelease()); }

MailDialogInfo* MailDialogInfo::create(const Dictionary* message) {
    MailDialogInfo* record = create();
    record->parse(message);
    return record;
}

void MailDialogInfo::parse(const Dictionary* message) {
    constexpr int alliancesPerKingdom = 100000;
    // The keys are spelled as in the message, such as "learderName" or "fightpower", and must not
    // be adapted to the names of the fields.
    const std::pair<const char*, std::string*> texts[] = {{"fromUid", &fromUid},
                                                          {"toUid", &toUid},
                                                          {"fromName", &fromName},
                                                          {"pic", &pic},
                                                          {"title", &title},
                                                          {"translationMsg", &translationMsg},
                                                          {"originalLang", &originalLang},
                                                          {"sendLocalTime", &sendLocalTime},
                                                          {"learderName", &leaderName},
                                                          {"alliancename", &allianceName},
                                                          {"iconAlliance", &iconAlliance},
                                                          {"allianceLang", &allianceLang}};
    const std::pair<const char*, int*> numbers[] = {{"type", &type},
                                                    {"createTime", &createTime},
                                                    {"picVer", &picVer},
                                                    {"seqId", &sequenceId},
                                                    {"tipFlag", &tipFlag},
                                                    {"deal", &deal},
                                                    {"power", &power},
                                                    {"pos", &pos},
                                                    {"curMember", &curMember},
                                                    {"maxMember", &maxMember},
                                                    {"fightpower", &fightPower},
                                                    {"allianceId", &allianceId},
                                                    {"lastUpdateTime", &lastUpdateTime}};
    for (const auto& [key, text] : texts) take(message, key, *text);
    for (const auto& [key, number] : numbers) take(message, key, *number);
    // `type` must be filled by now, because it selects the key. In a chat room the record takes
    // the sender's id as its `uid`.
    uid = message->stringForKey(type == MailInfo::ChatRoom ? "fromUid" : "uid");
    subType = message->intForKey("subType");
    contents = (type == MailInfo::AllianceLetter ? lang(texts::toAllPrefix) : "") + message->stringForKey("contents");
    // Mark invitations and applications as answered if the alliance is in another kingdom: the player can no longer answer them. An
    // invitation to move the city names no alliance.
    if (allianceId && allianceId / alliancesPerKingdom != data()->playerInfo.serverId) deal = 1;
    // Has to come last, as it needs the sender and `subType` and overwrites `contents`.
    wordQuestion();
}

// Builds the text in the player's language from `subType` and the sender's name. Other kinds, such
// as `Words`, keep the text of the message.
void MailDialogInfo::wordQuestion() {
    const bool isOwn = fromUid == data()->playerInfo.uid;
    switch (subType) {
        case Invitation: contents = lang(texts::playerInvitesToAlliance, fromName); break;
        // The player's own application is worded without a name; for the others, the text names
        // the applicant.
        case Application: contents = isOwn ? lang(texts::requestToJoinAlliance) : lang(texts::requestToJoinAlliance, fromName); break;
        case MoveInvitation: contents = lang(texts::playerInvitesToMove, fromName); break;
        case KickOut: contents = lang(isOwn ? texts::memberWasExpelled : texts::playerExpelledYou, fromName); break;
    }
}

}
