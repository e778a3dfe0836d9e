/*
 * Chooses how received mail contents are decoded. A table maps the mail's type to a reader and to
 * a key that tells complete contents from a mere header, and most readers just pass the contents
 * on to the mailbox. Mails without a matching entry are read as plain words, except for grouped
 * mails and conversations.
 */
#include "Classes/controller/mail/mailContents.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/mail/MailController.h"

namespace game {

namespace {
using Reader = void (*)(const std::string& uid, Dictionary* contents);

// Turns a method of the mailbox into a plain function, so that the table can hold it as a Reader.
// The mailbox is looked up at each call.
template <auto method>
void by(const std::string& uid, Dictionary* contents) {
    (mailbox()->*method)(uid, contents);
}

void readLines(const std::string& uid, Dictionary* contents) { mailbox()->refreshMailDialogContent(uid, contents, true, false); }

// Needs no uid: the dictionary is a whole mail, which the mailbox files into its group.
void readEntries(const std::string&, Dictionary* mail) { mailbox()->fileGroup(mail); }

void readBattle(const std::string& uid, Dictionary* report) { mailbox()->refreshMailContent(uid, report); }

// Mails of this type come in two forms. Only those with "collect" are entries of a group; the
// others are handled as battle reports.
void readLoads(const std::string& uid, Dictionary* contents) {
    if (contents->has("collect"))
        readEntries(uid, contents);
    else
        readBattle(uid, contents);
}

// The text is under "contents" or, if that key is missing, under "message". Passing a string
// selects another overload of refreshMailContent than readBattle does.
void readWords(const std::string& uid, const Dictionary* contents) {
    mailbox()->refreshMailContent(uid, contents->stringForKey(contents->has("contents") ? "contents" : "message"));
}

void readBoss(const std::string& uid, Dictionary* report) {
    mailbox()->refreshWorldBossConten(uid, report);
    readWords(uid, report);
}

/// Reads an application or invitation from the mail's header, and marks it as unanswered.
void takeQuestion(MailInfo& mail, const Dictionary* header) {
    mail.deal = 0;
    mail.applicantId = header->stringForKey("fromUid");
    mail.applicantName = header->stringForKey("fromName");
    mail.applicantPic = header->stringForKey("pic");
}

struct Body {
    /// A key that complete contents always have. If the key is missing, only the header has arrived. Null for no check.
    const char* sign;
    // Called only after the check of the sign has passed.
    Reader read;
};

const std::map<int, Body>& bodies() {
    using Box = MailController;
    // Built at the first call and then shared by later ones. A null sign means that the reader
    // accepts whatever arrives.
    static const std::map<int, Body> byKind = {
        {MailInfo::Letter, {"chats", &readLines}},
        {MailInfo::AllianceLetter, {"chats", &readLines}},
        {MailInfo::AllianceConversation, {"chats", &readLines}},
        {MailInfo::Moderator, {"chats", &readLines}},
        {MailInfo::System, {"sysDict", &by<&Box::refreshSysNoticeContent>}},
        {MailInfo::Monsters, {"monster", &readEntries}},
        {MailInfo::ResourceHelp, {"collect", &readEntries}},
        {MailInfo::Gathered, {nullptr, &readLoads}},
        {MailInfo::Occupation, {nullptr, &by<&Box::refreshOcupyContnet>}},
        {MailInfo::Battle, {nullptr, &readBattle}},
        {MailInfo::Scouting, {nullptr, &by<&Box::refreshDetectContent>}},
        {MailInfo::Scouted, {"user", &by<&Box::refreshDetectedContent>}},
        {MailInfo::AllianceApplication, {"applicantName", &by<&Box::refreshAllianceApplyContnet>}},
        {MailInfo::TeleportInvitation, {"inviterUid", &by<&Box::refreshInviteTeleportContent>}},
        {MailInfo::AllianceKickOut, {"dialog", &by<&Box::refreshAllianceKickOutContent>}},
        {MailInfo::AllianceInvitation, {"alliancename", &by<&Box::refreshAllianceInviteContnet>}},
        {MailInfo::GeneralTraining, {"genneral", &by<&Box::refreshGeneralTrainConten>}},
        {MailInfo::Underground, {"explore", &by<&Box::refreshDiGongContnet>}},
        {MailInfo::Exploration, {"exploredTime", &by<&Box::refreshExploreContnet>}},
        {MailInfo::WorldBoss, {"attList", &readBoss}},
    };
    return byKind;
}
}

void mailContents::read(MailInfo& mail, Dictionary* contents) {
    // Set before the type is examined, so it also holds if just a header has arrived.
    mail.contentFetched = true;
    take(contents, "like", mail.like);
    const auto body = bodies().find(mail.type);
    // An AllianceApplication with "applicantName" goes to its own reader. Without that key it
    // falls through: its words are stored, and takeQuestion fills in the applicant from the
    // header.
    if (body != bodies().end() && (!body->second.sign || contents->has(body->second.sign))) return body->second.read(mail.uid, contents);
    // Grouped mails and conversations consist of entries or lines, so a header is not stored as
    // their text.
    if (mail.isGrouped() || MailController::getPageTypeByMailType(mail.type) == ConversationPage) return;
    readWords(mail.uid, contents);
    if (mail.type == MailInfo::AllianceApplication || mail.type == MailInfo::AllianceInvitation) takeQuestion(mail, contents);
}

}
