/*
 * Opens conversations, merges their messages into the mails on the client and passes them to the
 * game's own screen or the shell's. Opening stores the partner in members, sends a request and
 * shows the screen from those members when the outcome arrives. A partner without a conversation
 * gets an empty one, filed under the partner's uid, which the first real message or letter later
 * replaces or re-keys. The game's screens learn of changes through posted events, the shell
 * through numbered batches.
 */
#include "Classes/controller/mail/MailController.h"

#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/chat/ChatMailInfo.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/net/request/mail.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"

// Conversations, on the game's own screen and on the shell's.

namespace game {

namespace {
Array* linesOf(MailInfo& mail) {
    if (!mail.dialogs) mail.dialogs = Array::create();
    return mail.dialogs;
}

// Compares sender, time and text instead of an id, so two equal texts from one sender with the
// same `createTime` count as one message.
bool isSameLine(const MailDialogInfo& a, const MailDialogInfo& b) {
    return a.fromUid == b.fromUid && a.createTime == b.createTime && a.contents == b.contents;
}

/// Removes the messages that the client already has. Pages overlap if messages were added between the requests.
void leaveOutKnown(std::vector<MailDialogInfo*>& page, const Array* held) {
    const auto isKnown = [held](const MailDialogInfo* line) {
        const auto isSame = [line](Object* each) { return isSameLine(*line, static_cast<MailDialogInfo&>(*each)); };
        return std::any_of(held->begin(), held->end(), isSame);
    };
    page.erase(std::remove_if(page.begin(), page.end(), isKnown), page.end());
}
}

// Opening a conversation

void MailController::openMailDialogViewFirst(const std::string& partnerName, const std::string& partnerUid, const std::string&, int kind) {
    if (ChatServiceLumo::enableNativeMail) ChatServiceLumo::isChatDialogNeedBack = false;
    // `findOpenedConversation` and `addEmptyConversation` read these members when the outcome
    // arrives, because the handler passes them no partner.
    dialogPartnerUid = partnerUid;
    dialogPartnerName = partnerName;
    dialogKind = kind;
    const auto open = popups()->whileHere([this](Object*) { getMailDialogDataBack(); });
    // While `m_isOpeningDialog` is true, the messages of a reply replace those on the client.
    const auto answered = [this] { m_isOpeningDialog = false; };
    m_isOpeningDialog = true;
    Outcome outcome(this);
    outcome.blocking()
        .granted([answered, open](Object* answer) {
            answered();
            open(answer);
        })
        .failed([answered, open](Object* opensAllTheSame) {
            // Reset the flag on failure, too, or later replies would go on replacing messages.
            // With a non-null argument the screen still opens, showing what the client has.
            answered();
            if (opensAllTheSame) open(nullptr);
        });
    if (kind == MailInfo::AllianceLetter)
        request::allianceConversation(outcome);
    else
        request::conversation(partnerUid, outcome);
}

// Searches all mails because the map's key is the mail's uid, not the partner's. A private letter
// matches whatever `dialogKind` is; an alliance conversation needs one of the two alliance kinds,
// so `AllianceLetter` finds it, too.
MailInfo* MailController::findOpenedConversation() const {
    const bool isOfAlliance = dialogKind == MailInfo::AllianceConversation || dialogKind == MailInfo::AllianceLetter;
    for (const auto& [uid, mail] : mails)
        if (mail->fromUid == dialogPartnerUid &&
            (mail->isPrivateLetter() || (isOfAlliance && mail->type == MailInfo::AllianceConversation)))
            return mail;
    return nullptr;
}

// Uses the partner's uid both as `uid` and as `fromUid`. `replaceEmptyConversation` and
// `beginEmptyConversation` rely on this to find the entry by the sender of the first message.
MailInfo* MailController::addEmptyConversation() {
    MailInfo* mail = file(rowOf({{"type", dialogKind},
                                 {"createTime", static_cast<int>(data()->renewTime(now()))},
                                 {"fromName", dialogPartnerName},
                                 {"fromUid", dialogPartnerUid},
                                 {"uid", dialogPartnerUid},
                                 {"contents", ""},
                                 {"status", 1}}));
    // An empty conversation exists only on the client, so there are no contents to fetch.
    mail->contentFetched = true;
    return mail;
}

void MailController::getMailDialogDataBack(Object*) {
    MailInfo* mail = findOpenedConversation();
    if (!mail) mail = addEmptyConversation();
    popups()->openPage(MailDialogView::create(mail));
}

// Messages

void MailController::refreshMailDialogContent(const std::string& uid, const Dictionary* page, bool clearFirst, bool notify) {
    const Ref<MailInfo> mail = find(uid);
    if (!mail) return;
    Array* held = linesOf(*mail);
    // Clear before `leaveOutKnown`, so that no message counts as known and the page replaces the
    // old ones entirely.
    if (clearFirst) held->removeAllObjects();
    std::vector<MailDialogInfo*> messages;
    const Array* lines = page->arrayForKey("chats");
    for (long i = 0; lines && lines->dictAt(i); ++i) messages.push_back(MailDialogInfo::create(lines->dictAt(i)));
    leaveOutKnown(messages, held);

    const bool isOnNativeScreen = ChatServiceLumo::enableNativeMail && ChatServiceLumo::isChatShowing;
    Array* batch = Array::create();
    long index = 0;
    // For the game's own screen, this merges by `createTime` in one pass. `index` never goes back,
    // so the page must be in ascending order. With 10, 20, 40 on the client and 15, 30 in the
    // page, 15 goes in at index 1 and 30 at index 3, giving 10, 15, 20, 30, 40.
    for (MailDialogInfo* message : messages) {
        // The page may also contain messages that are newer than some on the client.
        while (held->at<MailDialogInfo>(index) && held->at<MailDialogInfo>(index)->createTime < message->createTime) ++index;
        held->insertObject(message, isOnNativeScreen ? 0 : index++);
        if (isOnNativeScreen) batch->addObject(forNativeScreen(mail, message, false, ChatServiceLumo::MailChannel));
    }
    // Take the counts before the early return: they may have changed even if the page has no new
    // message.
    mail->totalNum = page->intForKey("totalNum");
    mail->unread = page->intForKey("unread");
    if (messages.empty()) return;
    if (ChatServiceLumo::enableNativeMail) notifyMailMsgToAndroid(batch, mail->fromUid);
    if (notify && !isOnNativeScreen) postAll({"mailPerson_Chat_Change", "mailListChange"});
}

void MailController::addOneDialogToMail(MailInfo* mail, const Dictionary* message, bool notify, int index) {
    if (!mail) return;
    Array* lines = linesOf(*mail);
    // A negative `index` appends: with 3 messages, −1 inserts at 3.
    lines->insertObject(MailDialogInfo::create(message), index < 0 ? static_cast<long>(lines->count()) : index);
    if (notify) postAll({"mailPerson_Chat_Change", "mailListChange"});
}

void MailController::addOneDialogToMail(const Dictionary* message, const std::string& uid) {
    addOneDialogToMail(find(uid), message, true, -1);
}

// The header is a copy in which `mailFromUid` replaces `fromUid`, because the sender of a message
// need not be the partner of the conversation. The caller must add the message itself to
// `dialogs`.
MailInfo* MailController::startConversation(const Dictionary* message, const std::string& mailUid) {
    Dictionary* header = Dictionary::createWithDictionary(message);
    if (message->has("mailFromUid")) header->setString(message->stringForKey("mailFromUid"), "fromUid");
    if (message->has("mailFromPic")) fill(header, {{"pic", message->stringForKey("mailFromPic")}, {"picVer", 1}});
    MailInfo* mail = MailInfo::create();
    mail->parse(header);
    mail->totalNum = std::max(mail->totalNum, 1);
    if (mail->type == MailInfo::ChatRoom) mail->chatRoomId = mailUid;
    // Do this before adding the new mail: it erases the entry under the partner's uid, which would
    // be the new mail if `key()` returned the same uid.
    replaceEmptyConversation(*mail);
    mails[mail->key()] = mail;
    return mail;
}

void MailController::replaceEmptyConversation(MailInfo& begun) {
    const MailInfo* empty = find(begun.fromUid);
    if (!empty || !empty->isEmptyConversation()) return;
    begun.fromName = empty->fromName;
    mails.erase(begun.fromUid);
}

void MailController::takeLatest(MailInfo& mail, MailDialogInfo* message) {
    linesOf(mail)->addObject(message);
    mail.createTime = message->createTime;
    mail.showContent = mail.title = message->contents;
    mail.type = message->type;
    if (!message->pic.empty()) mail.pic = message->pic;
    if (message->picVer) mail.picVer = message->picVer;
}

void MailController::addOneDialogToMailEnd(const Dictionary* line, const std::string& mailUid, int channel) {
    MailDialogInfo* message = MailDialogInfo::create(line);
    Ref<MailInfo> mail = find(mailUid);
    if (!mail) {
        mail = startConversation(line, mailUid);
        linesOf(*mail)->addObject(message);
        post("mailpersonrefresh", mail);
    } else {
        takeLatest(*mail, message);
        ++mail->totalNum;
        // Messages of these two types are counted here, one by one, in the mail and in the shared
        // counter. For other types the counts come from `line`.
        if (message->type == MailInfo::Moderator || message->type == MailInfo::ChatRoom) {
            ++mail->unread;
            ++(message->type == MailInfo::Moderator ? data()->mailCount.modUnread : data()->mailCount.personalUnread);
        } else {
            take(line, "unread", mail->unread);
            take(line, "totalNum", mail->totalNum);
        }
        mail->status = mail->unread < 1;
    }
    if (ChatServiceLumo::enableNativeMail) handleMailMessage(mail, message, true, channel);
    tellConversationChanged();
}

// Moves the empty conversation from the partner's uid to the letter's: a letter 900 from player 7
// turns entry 7 into 900. Extracting the map node keeps the same `MailInfo`, so a screen opened
// with it still has the live conversation.
void MailController::beginEmptyConversation(const Dictionary* letter) {
    const MailInfo* empty = find(letter->stringForKey("fromUid"));
    if (!empty || !empty->isEmptyConversation()) return;
    auto record = mails.extract(empty->uid);
    record.key() = letter->stringForKey("uid");
    record.mapped()->type = letter->intForKey("type");
    mails.insert(std::move(record));
}

void MailController::pushMailDialogFirst(const Dictionary* line) {
    beginEmptyConversation(line);
    MailInfo* mail = file(line);
    if (!mail->isUnread()) return;
    ++countersOf(*mail).all;
    ++countersOf(*mail).unread;
    MailDialogInfo* message = MailDialogInfo::create(line);
    linesOf(*mail)->insertObject(message, 0);
    if (ChatServiceLumo::enableNativeMail) handleMailMessage(mail, message, false, ChatServiceLumo::MailChannel);
    tellConversationChanged();
}

void MailController::tellConversationChanged() {
    if (!ChatServiceLumo::isChatShowing) postAll({"mailListChange", "mailPerson_Chat_Change"});
}

void MailController::exitMailDialog(MailInfo* mail) {
    const int read = mail ? mail->unread : 0;
    if (read < 1) return;
    // Call this before zeroing the fields below: `notyfyReadMail` stores the current `status` and
    // `unread` to restore them if the request fails.
    notyfyReadMail(mail->uid);
    int& counter = mail->tabType == MailInfo::ModeratorTab ? data()->mailCount.modUnread : data()->mailCount.personalUnread;
    counter = std::max(0, counter - read);
    // Lowers the other mails of this partner as well: with 3 read, another mail's 5 becomes 2. The
    // loop may also reach `mail` itself, so it subtracts the copy in `read`.
    for (const auto& [uid, other] : mails)
        if (other->fromUid == mail->fromUid && other->dialogs) other->unread = std::max(0, other->unread - read);
    mail->unread = 0;
    mail->status = 1;
    post("mailListChange");
}

// The shell's chat screen

Object* MailController::forNativeScreen(MailInfo* mail, MailDialogInfo* message, bool flag, int channel) {
    return ChatMailInfo::create(mail, message, flag, channel);
}

void MailController::notifyMailMsgToAndroid(Array* messages, const std::string& key) {
    // The shell is told just an index and a key, so store the batch under that index before
    // announcing it.
    nativeBatches->setObject(messages, ChatServiceLumo::m_curSendMailIndex);
    ChatServiceLumo::notifyMessageIndex(ChatServiceLumo::m_curSendMailIndex, key);
    ++ChatServiceLumo::m_curSendMailIndex;
}

void MailController::handleMailMessage(MailInfo* mail, MailDialogInfo* message, bool flag, int channel) {
    Array* batch = Array::create();
    batch->addObject(forNativeScreen(mail, message, flag, channel));
    notifyMailMsgToAndroid(batch, mail->type == MailInfo::ChatRoom ? mail->chatRoomId : mail->fromUid);
}

void MailController::openRoom(MailInfo* room) {
    ChatServiceLumo::m_channelType = ChatServiceLumo::RoomChannel;
    ChatServiceLumo::m_isNoticItemUsed = false;
    setOldOpenMailInfo(room);
    popups()->openPage(MailDialogView::create(room));
}

void MailController::updateMailList() {
    // Accepts null and posts nothing if no message was unread, so the events below are posted in
    // any case.
    exitMailDialog(m_oldOpenMail);
    postAll({"mailListChange", "mailPerson_Chat_Change"});
}

}
