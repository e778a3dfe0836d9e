/*
 * Stores chat room messages in the mailbox and, while native rooms are enabled, hands them on to
 * ChatServiceLumo. Requested messages arrive as JSON text and pushed ones as a dictionary, but
 * both end in parseChatRoomDic. Rooms are kept in the mailbox under their room id, which is also
 * how later answers and events find them. Screens of the game learn of changes through posted
 * messages, mostly only while the native chat is not showing.
 */
#include "Classes/command/mail/ChatRoomCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/PushBase.h"
#include "engine/device/Json.h"

namespace game {

static PushEntry s_entry("push.chat.room.msg", &ChatRoomMsgPush::handleResponse);

namespace {
bool areRoomsNative() { return ChatServiceLumo::enableNativeMail && mailbox()->getChatRoomEnable(); }

/// Stores a requested message, which is given as JSON text.
MailDialogInfo* fileOlder(const std::string& text, bool updateMembers) {
    const Json message = Json::parse(text, "a chat room's message");
    return mailbox()->parseChatRoomDic(MailController::parseChatRoomJsonMsg(message, message.item("body")), updateMembers, true, false);
}

/// Returns the `key` values of all users that have an id, joined by "_". `otherwise` replaces an empty value.
std::string joinUsers(const Array* users, const char* key, const std::string& otherwise = "") {
    std::string joined;
    for (long i = 0; users && users->dictAt(i); ++i) {
        // Skipping by id, whatever `key` is, keeps lists made from the same users aligned. Users 7
        // and 8 with the times "" and "50" give "7_8" for the ids and, with "1" as `otherwise`,
        // "1_50" for the times.
        if (users->dictAt(i)->stringForKey("uid").empty()) continue;
        const std::string value = users->dictAt(i)->stringForKey(key);
        joined += (joined.empty() ? "" : "_") + (value.empty() ? otherwise : value);
    }
    return joined;
}

void fileRoom(const std::string& roomId, const std::string& latestMessage) {
    // An unknown room gets an empty entry here. As `room` is a reference, the next line fills that
    // entry and not a copy.
    Ref<MailInfo>& room = mailbox()->mails[roomId];
    if (!room) room = MailInfo::create();
    room->type = MailInfo::ChatRoom;
    room->chatRoomId = roomId;
    MailDialogInfo* message = fileOlder(latestMessage, true);
    // A message that yields nothing still leaves the room itself in the mailbox.
    if (!message || !areRoomsNative()) return;
    ChatServiceLumo::postIsChatRoomMemberFlag(roomId, true);
    mailbox()->handleMailMessage(room, message, false, ChatServiceLumo::RoomChannel);
}

void openFoundedRoom(MailInfo* room) {
    ChatServiceLumo::setMailInfo(room->chatRoomId, room->uid, room->fromName, MailInfo::ChatRoom);
    if (ChatServiceLumo::isChatShowing) {
        ChatServiceLumo::exitChatActivityFrom2dx();
        // Cleared by hand so that code which checks this flag from here on treats the native chat
        // as closed.
        ChatServiceLumo::isChatShowing = false;
    }
    mailbox()->openRoom(room);
}
}

void QuitChatRoomArrayCommand::handleAnswer(Dictionary*) { mailbox()->getChatRoomIdArray()->removeAllObjects(); }

void GetChatRoomListCommand::handleAnswer(Dictionary* params) {
    const Array* rooms = params->arrayForKey("rooms");
    if (!rooms || !rooms->count()) return;
    mailbox()->getChatRoomIdArray()->removeAllObjects();
    for (long i = 0; rooms->dictAt(i); ++i) {
        const Dictionary* room = rooms->dictAt(i);
        const std::string roomId = room->stringForKey("id");
        if (!roomId.empty()) mailbox()->getChatRoomIdArray()->addObject(String::create(roomId));
        const Array* members = room->arrayForKey("members");
        // A room without members ends the loop and makes handleRecieve return false. If the second
        // of three rooms has none, the ids of the first two are held, only the first one's message
        // is stored, and the third is never read.
        m_isUsable = members && members->count();
        if (!m_isUsable) return;
        if (!roomId.empty() && room->has("msg")) fileRoom(roomId, room->stringForKey("msg"));
    }
    if (!ChatServiceLumo::isChatShowing) postAll({"mailListChange", "mailPerson_Chat_Change"});
}

void GetChatRoomMemberCommand::handleAnswer(Dictionary* params) {
    const std::string uids = joinUsers(params->arrayForKey("members"), "uid");
    if (areRoomsNative() && !uids.empty()) ChatServiceLumo::setChannelMemberArray(ChatServiceLumo::RoomChannel, m_roomId, uids);
}

void GetChatRoomMsgCommand::handleAnswer(Dictionary* params) {
    MailInfo* room = m_roomId.empty() ? nullptr : mailbox()->find(m_roomId);
    const Array* page = params->arrayForKey("msg");
    // The order matters: for an unknown room, checkOlderMessages is not called, so the chat screen
    // is not told that the messages have come to an end.
    m_isUsable = room && checkOlderMessages(page);
    if (!m_isUsable) return;
    Array* batch = Array::create();
    // Walks the page from its last entry to its first; a count of 3 visits 2, 1 and 0. Each
    // message is stored in the mailbox by the condition itself, and only the batch depends on
    // native rooms.
    for (long i = page->count(); i-- > 0;)
        if (MailDialogInfo* message = fileOlder(page->stringAt(i), false); message && areRoomsNative())
            batch->addObject(MailController::forNativeScreen(room, message, false, ChatServiceLumo::RoomChannel));
    if (batch->count()) mailbox()->notifyMailMsgToAndroid(batch, m_roomId);
    if (ChatServiceLumo::isChatShowing) return;
    // Counts the whole page, including entries that did not yield a message.
    post("mailListAdd", Integer::create(page->count()));
    post("mailListChange");
}

void GetInviteeCommand::handleAnswer(Dictionary* params) {
    mailbox()->allianceMemberList->removeAllObjects();
    const Array* allies = params->arrayForKey("invitee");
    // Both lists come from the same array, so an id and its update time have the same position.
    const std::string uids = joinUsers(allies, "uid"), updateTimes = joinUsers(allies, "lastUpdateTime", "1");
    if (!uids.empty()) ChatServiceLumo::notifyUserUids(uids, updateTimes);
}

void ChatRoomMsgPush::handleResponse(Dictionary* push) {
    const Dictionary* params = CCCommonUtils::castDict(push->objectForKey("params"));
    const std::string roomId = params->stringForKey("roomId");
    if (roomId.empty()) return;
    const Dictionary* body = params->dictForKey("body");
    // The value -1 matches no RoomEvent, so a push without a body is still stored but takes none
    // of the special steps below. This also means that `body` is not null wherever `kind` equals
    // RoomRenamed.
    const int kind = body ? body->intForKey("type") : -1;
    MailDialogInfo* message = mailbox()->parseChatRoomDic(params, true, false, true);
    const Ref<MailInfo> room = mailbox()->find(roomId);
    if (kind == RoomFounded) mailbox()->getChatRoomIdArray()->addObject(String::create(roomId));
    if (areRoomsNative()) {
        mailbox()->handleMailMessage(room, message, true, ChatServiceLumo::RoomChannel);
        if (kind == RoomRenamed) ChatServiceLumo::notifyChatRoomNameChanged(body->stringForKey("msg"));
        if (!params->stringForKey("founder").empty()) ChatServiceLumo::setChatRoomFounder(roomId, params->stringForKey("founder"));
    }
    if (!ChatServiceLumo::isChatShowing) {
        if (kind == RoomFounded) post("mail_send_success");
        postAll({"mailListChange", "mailPerson_Chat_Change"});
    }
    // Only the player who founded the room is taken into it; for other members it just appears in
    // the list. This comes last, when the room has already been stored and announced.
    if (kind == RoomFounded && params->stringForKey("senderUid") == data()->playerInfo.uid) openFoundedRoom(room);
}

}
