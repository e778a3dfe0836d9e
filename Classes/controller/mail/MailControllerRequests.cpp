#include "Classes/controller/mail/MailController.h"

#include <boost/algorithm/string/join.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/command/mail/MailCommands.h"
#include "Classes/net/request/mail.h"

// What the mailbox asks of the server.

namespace game {

bool MailController::sendMail(const std::string& name, const std::string&, const std::string& contents, const std::string& allianceId,
                              const std::string& answeredMailUid, bool, int, const std::string& targetUid, int, const std::string&, bool) {
    if (name.empty()) {
        CCCommonUtils::flyHint("", "", lang("105509"));
        return false;
    }
    if (contents.find_first_not_of(' ') == std::string::npos) {
        // The hint would be out of sight while the scene is lifted above the keyboard.
        if (Scene* scene = Director::getInstance()->getRunningScene()) scene->setPositionY(0);
        CCCommonUtils::flyHint("icon_Chat.png", lang("100111"), lang("100107"));
        return false;
    }
    if (allianceId.empty())
        request::sendMail(targetUid, name, contents, answeredMailUid);
    else
        request::sendAllianceMail(allianceId, targetUid, name, contents, answeredMailUid);
    return true;
}

void MailController::reloadMailMore(ReloadMailType kind, int page, int mailId, int group) {
    if (kind == ReloadConversation) return reloadMailDialogMore(mailId, page);
    m_askedGroup = group;
    request::mails(static_cast<request::MailGroup>(group), page);
}

void MailController::reloadMailDialogMore(int mailId, int page) { request::olderLines(std::to_string(mailId), page); }

int MailController::getNextPage() const {
    const int held = static_cast<int>(m_pagedUids.size());
    // After a deletion the last page holds mails that have not come yet.
    return m_hasDeleted ? held / pageSize : (held + pageSize - 1) / pageSize;
}

void MailController::readMailFromServer(const std::string& uids, const std::string&) {
    request::readMails(CCCommonUtils::splitString(uids, "|"));
}

void MailController::notyfyReadMail(const std::string& uid, int) {
    // A chat room is no mail on the server, which would refuse.
    if (text::toInt(uid) > 0) request::markRead(uid);
}

void MailController::notifyReadAllMailByType(int group) { request::markAllRead(static_cast<request::MailGroup>(group)); }

void MailController::removeMailFromServer(const std::string& uid, int) { request::deleteMails({uid}); }

void MailController::removeBrantchMailFromServer() {
    const auto onAnswer = [this, chosen = opMailUids](Object* granted) {
        if (granted) endBatchDelete(chosen);
    };
    request::deleteMails(opMailUids, Callback::create(onAnswer, this));
}

void MailController::removeAllOpMails() {
    for (const std::string& uid : std::vector(opMailUids)) deleteChatRoomById(uid);
    if (!canOp()) return;
    removeBrantchMailFromServer();
    if (!ChatServiceLumo::enableNativeMail) return;
    for (const std::string& fromUid : opFromUids)
        if (const MailInfo* mail = find(fromUid); mail && mail->type != MailInfo::ChatRoom) ChatServiceLumo::deleteUserMail(fromUid);
}

void MailController::deleteAllMailByType(int group) { request::deleteAllMails(static_cast<request::MailGroup>(group)); }

void MailController::sendSaveMailRequest(bool save, const std::string& uid) {
    if (save) return request::saveMail(uid);
    lastUnsavedUid = uid;
    request::unsaveMail(uid);
}

void MailController::getMailReward(int mailId) { request::takeMailReward(std::to_string(mailId)); }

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
