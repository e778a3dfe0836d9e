#include "Classes/controller/mail/MailController.h"

#include <boost/algorithm/string/join.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/mail/MailCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/Frames.h"
#include "Classes/net/request/mail.h"

// The mailbox's requests to the server.

namespace game {

// A character has up to four bytes. The rest of a reply is small beside the letters.
static_assert(MailController::readAtOnce * MailController::pageSize * rules::longestLetter * 4 < frames::longestReply * 0.9);

bool MailController::sendMail(const std::string& name, const std::string&, const std::string& contents, const std::string& allianceId,
                              const std::string& answeredMailUid, bool, int, const std::string& targetUid, int, const std::string&, bool,
                              const Outcome& outcome) {
    if (name.empty()) {
        flyHintById(texts::chooseRecipientFirst);
        return false;
    }
    if (warnIfBlank(contents)) return false;
    if (allianceId.empty())
        request::sendMail(targetUid, name, contents, answeredMailUid, outcome);
    else
        request::sendAllianceMail(allianceId, targetUid, name, contents, answeredMailUid, outcome);
    return true;
}

void MailController::reloadMailMore(ReloadMailType kind, int page, int mailId, int group, const Outcome& outcome) {
    if (kind == ReloadConversation) return reloadMailDialogMore(mailId, page, outcome);
    m_askedTab = group;
    askForPage(group, page, outcome);
}

void MailController::askForPage(int tab, int page, Outcome outcome) {
    ++m_pagesOut;
    // Keep the ids of mails deleted meanwhile until the page has been added or the request has failed.
    outcome.ending([held = Ref<MailController>(this)] {
        if (!--held->m_pagesOut) held->m_goneSince.clear();
    });
    request::mails(static_cast<request::MailGroup>(tab), page, outcome);
}

void MailController::reloadMailDialogMore(int mailId, int page, const Outcome& outcome) {
    const std::string uid = std::to_string(mailId);
    const auto linesOf = [uid] { return mailbox()->find(uid) ? mailbox()->find(uid)->dialogs : nullptr; };
    const Ref<Object> oldest = linesOf() ? linesOf()->objectAtIndex(0) : nullptr;
    // After a log-in, the newest messages may have replaced all others before the older page arrives. Request them again then, because the
    // messages between them and the page are missing.
    const auto closeGap = [uid, linesOf, oldest] {
        if (oldest && linesOf() && !linesOf()->containsObject(oldest)) mailbox()->readMailFromServer(uid, "");
    };
    request::olderLines(uid, page, Outcome(outcome).granted(closeGap));
}

int MailController::getNextPage() const { return m_pages.next(countHere()); }

void MailController::renewMails() {
    // If no screen is open, no mails are shown, so there is nothing to update. The inbox requests its mails when it opens.
    if (popups()->getCurrentPopupView()) renewHeldMails();
    // If the player has sent letters that the server has not confirmed, request the list of conversations: it shows which letters have
    // arrived.
    const bool isAsked = m_awaitsNews && m_askedTab == ConversationPage;
    if (!isAsked && !drafts::unanswered(drafts::letters).empty()) askForNews(ConversationPage);
}

void MailController::renewHeldMails() {
    std::vector<std::string> uids;
    for (const auto& [uid, mail] : mails) {
        if (mail->isOnServer()) uids.push_back(uid);
        // An empty conversation may have begun in the meantime. The alliance's has the player's own id.
        if (mail->isEmptyConversation()) uid == data()->playerInfo.uid ? request::allianceConversation({}) : request::conversation(uid, {});
    }
    for (std::size_t first = 0; first < uids.size(); first += readAtOnce) {
        const std::vector<std::string> page(uids.begin() + first, uids.begin() + std::min(first + readAtOnce, uids.size()));
        request::readMails(page, Outcome(this).granted([this, page](Object* told) { dropMissing(page, dynamic_cast<Array*>(told)); }));
    }
    // If the inbox is open and empty, its page may have been lost with the connection: request the page again.
    if (!countHere()) return post("mailreloadmore");
    askForNews(*m_askedTab);
}

void MailController::askForNews(int tab) {
    if (m_askedTab && *m_askedTab != tab) return askForPage(tab, 0, {});
    m_awaitsNews = true;
    askForPage(tab, 0, Outcome(this).failed([this] { m_awaitsNews = false; }));
}

void MailController::readMailFromServer(const std::string& uids, const std::string&, const Outcome& outcome) {
    request::readMails(CCCommonUtils::splitString(uids, "|"), outcome);
}

void MailController::notyfyReadMail(const std::string& uid, int) {
    // Send nothing for a chat room: the server has no mail for it and would refuse the request.
    if (text::toInt(uid) <= 0) return;
    Outcome outcome;
    if (const Ref<MailInfo> mail = find(uid))
        outcome.failed([mail, status = mail->status, unread = mail->unread] {
            mail->status = status;
            mail->unread = unread;
            post("mailListChange");
        });
    request::markRead(uid, outcome);
}

void MailController::notifyReadAllMailByType(int group, Outcome outcome) {
    request::markAllRead(static_cast<request::MailGroup>(group), outcome.granted([this, group] { markAllRead(group); }));
}

void MailController::markAllRead(int page) {
    for (const auto& [uid, mail] : mails) {
        if (!mail->isUnread() || !isListedIn(page, *mail)) continue;
        mail->status = 1;
        mail->unread = 0;
        int& counter = data()->unreadMail[getPageTypeByMailType(mail->type)];
        counter = std::max(0, counter - 1);
    }
    // Set the tab's count to 0 instead of subtracting, because pages that were never fetched may contain unread mails, too.
    if (page != SavedPage) data()->unreadMail[page] = 0;
    post("mailListChange");
}

void MailController::removeMailFromServer(const std::string& uid, int, const Outcome& outcome) { request::deleteMails({uid}, outcome); }

void MailController::removeBrantchMailFromServer() {
    std::vector<std::string> onServer;
    for (const std::string& uid : opMailUids)
        if (const MailInfo* mail = find(uid); !mail || mail->isOnServer()) onServer.push_back(uid);
    const auto deleted = [this, chosen = opMailUids] { endBatchDelete(chosen); };
    if (onServer.empty()) return deleted();
    request::deleteMails(onServer, Outcome(this).blocking().granted(deleted));
}

void MailController::removeAllOpMails() {
    for (const std::string& uid : std::vector(opMailUids)) deleteChatRoomById(uid);
    if (!canOp()) return;
    removeBrantchMailFromServer();
    if (!ChatServiceLumo::enableNativeMail) return;
    for (const std::string& fromUid : opFromUids)
        if (const MailInfo* mail = find(fromUid); mail && mail->type != MailInfo::ChatRoom) ChatServiceLumo::deleteUserMail(fromUid);
}

void MailController::sendSaveMailRequest(bool save, const std::string& uid, const Outcome& outcome) {
    if (save) return request::saveMail(uid, outcome);
    lastUnsavedUid = uid;
    request::unsaveMail(uid, outcome);
}

void MailController::getMailReward(int mailId, const Outcome& outcome) { request::takeMailReward(std::to_string(mailId), outcome); }

void MailController::rewardAllOpMails() {
    if (!canOpReward()) return;
    std::vector<std::string> groups;
    for (const int tab : opMailTypes) groups.push_back(std::to_string(tab - 1));
    (new MailBatchRewardCommand(boost::join(opMailUids, ","), boost::join(groups, ",")))->sendAndRelease();
}

void MailController::removeAllMailFromServer() { (new MailDeleteAllCommand)->sendAndRelease(); }

void MailController::requestMoreMail(const std::string& fromUser, const std::string& mailUid, int count) {
    constexpr int offset = 20;
    (new MailDialogReadBatchCommand(fromUser, mailUid, count, offset))->sendAndRelease();
}

}
