/*
 * Each action on a message or its sender starts a request or a command here and returns at once,
 * so a result of true means sent, not accepted. Replies come back through an `Outcome` to the
 * callbacks. A shared report travels from `askForReport` to one of the two report callbacks, which
 * turn the reply into a temporary mail, mark it as shared and open it. Between an invitation and
 * its reply, the only state kept is the invited player's name.
 */
#include "Classes/controller/chat/ChatController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/chat.h"
#include "Classes/net/request/lord.h"
#include "Classes/net/request/mail.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

// Actions of the player on a message or its sender.

namespace game {

namespace {
// `hour` is in seconds. It converts the ban periods and is also the shortest ban that `banPlayer`
// sends.
constexpr int hour = 3600, allianceBrowser = 11;

// Changes the given mail itself and returns the same pointer, so that the call can be nested in
// `openReport`.
MailInfo* markShared(MailInfo* mail, const std::string& senderUid, int mailId) {
    mail->uid = std::to_string(mailId);
    mail->fromUid = senderUid;
    // The content is already filled in from the reply, so the mail is marked as fetched.
    mail->fromChat = mail->contentFetched = true;
    return mail;
}

/// Returns the report in the reply. If there is none, shows `missingText` and returns null.
Dictionary* reportIn(Object* answer, const char* missingText) {
    // The cast gives null both for a null answer and for an object of another type, so a refusal
    // that `askForReport` passes on as null ends in the hint, too.
    auto* report = dynamic_cast<Dictionary*>(answer);
    if (!report) flyHintById(missingText);
    return report;
}

/// Returns a mail with only the fight that was shared at this time, or null if the report no longer contains that fight.
MailInfo* huntIn(const Dictionary* report, int sharedAt) {
    auto* group = MailMonsterCellInfo::create();
    group->parse(report);
    // The loops need the fights in order, the newest first. With fights at 300, 200 and 100 and a
    // `sharedAt` of 250, the first loop removes 300 and the second removes 100, which leaves 200.
    // With the default `INT_MAX`, the first loop removes nothing and the newest fight remains.
    Array* hunts = group->monsters;
    while (hunts->count() && hunts->at<MailMonsterInfo>(0)->createTime > sharedAt) hunts->removeObjectAtIndex(0);
    while (hunts->count() > 1) hunts->removeObjectAtIndex(1);
    // The list is empty if every fight is later than `sharedAt`. The caller then shows the same
    // hint as for a missing report.
    return hunts->count() ? group : nullptr;
}

void openReport(MailInfo* mail) {
    MailContentView* view = MailContentView::create(mail);
    if (!view) return;
    // This mail was built from a reply and not taken from the mailbox, so turning pages is
    // switched off.
    view->setIfCanTurnPage(false);
    popups()->addPopupInViewWithAnim(view);
}
}

// Blocking and bans

bool ChatController::shieldPlayer(const std::string& uid) {
    if (uid.empty()) return false;
    request::blockInChat(uid);
    return true;
}

void ChatController::unShieldPlayer(const std::string& uid, const std::string& name) {
    // The name is only a condition here and is not sent. Nothing happens for a player who is not
    // blocked.
    if (!uid.empty() && !name.empty() && data()->chatShieldInfo.isShield(uid)) request::unblockInChat(uid);
}

int ChatController::getBanTime(int periodIndex) {
    constexpr int hours[] = {1, 4, 8, 24};
    // Index 2 gives 8 * 3600 = 28800 seconds; -1 and 4 are outside the table and give 0.
    return periodIndex >= 0 && periodIndex < static_cast<int>(std::size(hours)) ? hours[periodIndex] * hour : 0;
}

// An unknown index does not cancel the ban: its period of 0 is raised to 3600, which bans the
// player for one hour.
bool ChatController::banPlayer(const std::string& uid, int periodIndex) {
    if (uid.empty()) return false;
    (new ChatBanCommand(uid, std::max(hour, getBanTime(periodIndex))))->sendAndRelease();
    return true;
}

bool ChatController::unBanPlayer(const std::string& uid) {
    if (uid.empty()) return false;
    (new ChatUnBanCommand(uid))->sendAndRelease();
    return true;
}

void ChatController::markBan(int channel, const std::string& uid, int endTime, const std::string& moderator) {
    // The loop needs a reference, because the ban is written into the stored messages. It doesn't
    // stop at the first match, since a sender can have several messages in the channel.
    for (ChatInfo& line : lines(channel)) {
        if (line.senderUid != uid) continue;
        line.banTime = endTime;
        line.banGmName = moderator;
    }
}

// Alliances

void ChatController::joinAnnounceInvitation(const std::string& allianceId) {
    request::joinAlliance(allianceId, Outcome().granted(&joinAnnounceInvitationSuccess));
}

void ChatController::joinAnnounceInvitationSuccess() {
    // Report a success only if the player is a member now, because the player may merely have applied.
    if (data()->playerInfo.isInAlliance()) ChatServiceLumo::onJoinAnnounceInvitationSuccess();
}

void ChatController::joinAlliance(const std::string& uid) {
    // The alliance is read from the player's profile, so the uid is all that the caller has to
    // know.
    request::profile(uid,
                     Outcome(this).blocking().granted(popups()->whileHere([this](Object* profile) { joinAllianceCallback(profile); })));
}

void ChatController::joinAllianceCallback(Object* profile) {
    Dictionary* membership = CCCommonUtils::castDict(CCCommonUtils::castDict(profile)->objectForKey("alliance"));
    // The reply contains either the alliance itself or a membership, in which the alliance is one level deeper.
    Dictionary* alliance = membership->dictForKey("alliance") ? membership->dictForKey("alliance") : membership;
    // A uid of 0 means that the player has no alliance; no page is opened then.
    if (alliance->intForKey("uid") != 0) popups()->openPage(CheckAllianceInfoView::create(AllianceInfo::create(alliance)));
}

void ChatController::joinAllianceBtnClick() {
    // This must come before `openPage`, or the new page would be removed together with the old
    // ones.
    popups()->removeAllPopupView();
    isJoiningFromChat = true;
    popups()->openPage(JoinAllianceView::create(allianceBrowser));
    isJoiningFromChat = false;
}

void ChatController::inviteJoinAlliance(const std::string& uid, const std::string& name) {
    // The name is kept for `inviteFunc`, which ignores the reply that it receives.
    m_invitedName = name;
    request::inviteToAlliance(uid, Outcome(this).granted(&ChatController::inviteFunc));
}

void ChatController::inviteFunc(Object*) {
    // Taking the name also clears it, so one stored name leads to at most one notice in the
    // alliance's chat.
    const std::string name = std::exchange(m_invitedName, "");
    if (!name.empty()) AllianceManager::sendNotice(lang(texts::iInvitedPlayer, name), ChatInfo::AllianceNotice);
}

// Shared reports

/// Requests a shared report. After a refusal, the player is told that the report no longer exists; after a lost connection, nothing is
/// shown.
static void askForReport(const std::string& senderUid, int mailId, const std::function<void(Object*)>& open) {
    // Both outcomes use the same wrapped callback, so a refusal is also ignored once the player
    // has gone elsewhere.
    const auto show = popups()->whileHere(open);
    // A null `refusal` stands for a lost connection. A real refusal is passed on as a null answer,
    // for which `reportIn` shows the hint.
    const auto refused = [show](Object* refusal) {
        if (refusal) show(nullptr);
    };
    request::sharedReport(std::to_string(mailId), senderUid, Outcome().blocking().granted(show).failed(refused));
}

void ChatController::viewBattleReport(const std::string& senderUid, int mailId, int sharedAt) {
    // The lambda copies the uid and the numbers, because the reply arrives after this method has
    // returned.
    askForReport(senderUid, mailId, [=](Object* answer) { viewBattleReportSuccess(answer, senderUid, mailId, sharedAt); });
}

void ChatController::viewDetectReport(const std::string& senderUid, int mailId) {
    // The resources are loaded only while the HUD exists; the report is requested in either case.
    if (UIComponent::exists()) hud()->loadBattleReportResource();
    askForReport(senderUid, mailId, [=](Object* answer) { viewDetectReportSuccess(answer, senderUid, mailId); });
}

// After a refusal `answer` is null, so `castDict` has to return a usable dictionary for null
// before the type can be read.
void ChatController::viewBattleReportSuccess(Object* answer, const std::string& senderUid, int mailId, int sharedAt) {
    // Shared scout reports arrive here, too: they are sent as the same kind of message as battle reports.
    if (CCCommonUtils::castDict(answer)->intForKey("type") == MailInfo::Scouting) return viewDetectReportSuccess(answer, senderUid, mailId);
    const Dictionary* report = reportIn(answer, texts::reportIsGone);
    if (!report) return;
    const int type = report->intForKey("type");
    // Only a report about monsters is reduced to a single fight. Other types start from an empty
    // mail, which is parsed further only for a battle.
    MailInfo* mail = type == MailInfo::Monsters ? huntIn(report, sharedAt) : MailInfo::create();
    if (!mail) return flyHintById(texts::reportIsGone);
    if (type == MailInfo::Battle) mail->parseBattleMail(report);
    mail->type = type;
    openReport(markShared(mail, senderUid, mailId));
}

// Reached directly for a scout report, and from `viewBattleReportSuccess` if the type in the reply
// turns out to be `Scouting`.
void ChatController::viewDetectReportSuccess(Object* answer, const std::string& senderUid, int mailId) {
    Dictionary* report = reportIn(answer, texts::scoutReportIsGone);
    if (!report) return;
    MailInfo* mail = MailInfo::create();
    mail->type = MailInfo::Scouting;
    mail->title = lang(texts::scoutsSender);
    mail->detectReport = report;
    mail->takePointType(report);
    mail->createTime = report->intForKey("createTime");
    openReport(markShared(mail, senderUid, mailId));
}

// Actions for the sender of a message

void ChatController::showPlayerInfo(const std::string& uid) {
    // The player's own page is built from local data. For others, `create` returns nothing, so
    // there is no view to pass to `openPage`.
    if (uid != data()->playerInfo.uid) return GeneralsPopupView::create(uid);
    popups()->openPage(RoleInfoView::create(&data()->playerInfo, 1));
}

void ChatController::sendMail(const std::string& name, const std::string& uid) { mailbox()->openConversationWith(name, uid); }

}
