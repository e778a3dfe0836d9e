/*
 * Turns news about chat rooms into mails and messages, and sends the player's room commands to the
 * server. parseChatRoomJsonMsg flattens received JSON into a dictionary, and parseChatRoomDic
 * decodes a dictionary of that shape, creates or updates the room in `mails` and informs the chat
 * service about its members. The functions that send commands leave `mails` alone. Removing a room
 * clears it from the mailbox first and from the chat service second, and then posts an event for
 * the mail list.
 */
#include "Classes/controller/mail/MailController.h"

#include <boost/algorithm/string/join.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/mail/ChatRoomCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/MailCountObj.h"
#include "engine/device/Json.h"

// Chat rooms. The mailbox stores each room as one mail.

namespace game {

namespace {
/// A decoded message of a chat room.
struct RoomMessage {
    explicit RoomMessage(const Dictionary* message);
    std::string line() const;

    // One of the Room kinds, or -1 if the body has no type. line() returns an empty text for a
    // kind it does not handle.
    int kind;
    std::string words, actor, senderUid;
    // The first flag is about the sender, the second about the listed members, so they are
    // independent: a player who is expelled by someone else has isOwn false and concernsPlayer
    // true.
    bool isOwn, concernsPlayer = false;
    // The names leave out the sender while the uids do not, so the two lists can differ in length
    // and must not be matched by index.
    std::vector<std::string> memberUids, memberNames;
};

// Expects a dictionary under "body". The sender's data is read from the message itself, the kind
// and the words or members from the body.
RoomMessage::RoomMessage(const Dictionary* message) {
    const Dictionary* body = CCCommonUtils::castDict(message->objectForKey("body"));
    const std::string& playerUid = data()->playerInfo.uid;
    const std::string senderName = message->stringForKey("senderName");
    kind = body->has("type") ? body->intForKey("type") : -1;
    words = body->stringForKey("msg");
    senderUid = message->stringForKey("senderUid");
    isOwn = senderUid == playerUid;
    actor = isOwn ? lang(texts::youInRoom) : senderName;
    // The key "msg" holds text for words and renamings, but an array of members for the other
    // kinds. The loop ends at the first index without a dictionary.
    const Array* members = body->arrayForKey("msg");
    for (long i = 0; members && members->dictAt(i); ++i) {
        const std::string uid = members->dictAt(i)->stringForKey("uid"), name = members->dictAt(i)->stringForKey("name");
        if (uid.empty()) continue;
        memberUids.push_back(uid);
        concernsPlayer |= uid == playerUid;
        // The sender already appears as the actor of the sentence, so the name is not repeated
        // among the members.
        if (name != senderName) memberNames.push_back(uid == playerUid ? lang(texts::youInRoom) : name);
    }
}

// Builds the sentence shown for the message. Only RoomWords returns the players' own text; the
// other known kinds become localized notices.
std::string RoomMessage::line() const {
    const std::string names = boost::join(memberNames, "、");
    switch (kind) {
        case RoomFounded:
        case RoomJoined: return lang(texts::playerInvitedToRoom, actor, names);
        case RoomExpelled:
            // The player is addressed directly only if someone else did the removing. Otherwise
            // the notice lists the names of the removed members.
            return concernsPlayer && !isOwn ? lang(texts::removedYouFromRoom, actor) : lang(texts::playerRemovedFromRoom, actor, names);
        case RoomLeft: return lang(texts::playerLeftRoom, actor);
        case RoomWords: return words;
        case RoomRenamed: return lang(texts::playerRenamedRoom, actor, words);
        default: return "";
    }
}

// Converts a room message to the keys of a mail, so that both MailInfo::parse and
// MailDialogInfo::create can read the same dictionary.
Dictionary* asMailMessage(const Dictionary* message, const RoomMessage& read) {
    const int time = message->intForKey("time");
    // A time that is not positive is replaced by the current time. The tipFlag is 1 for notices
    // and 0 for words typed by a member.
    return rowOf({{"type", static_cast<int>(MailInfo::ChatRoom)},
                  {"createTime", time > 0 ? time : now()},
                  {"oldName", message->stringForKey("name")},
                  {"fromName", message->stringForKey("senderName")},
                  {"contents", read.line()},
                  {"fromUid", message->stringForKey("senderUid")},
                  {"seqId", message->stringForKey("seqId")},
                  {"lastUpdateTime", message->stringForKey("lastUpdateTime")},
                  {"tipFlag", Integer::create(read.kind != RoomWords)}});
}

// Reports only changes of the player's own membership. Being expelled is recognized by the member
// list, leaving by the sender, since the one who leaves is the one who sends.
void tellMembership(const RoomMessage& read, const std::string& roomId) {
    const bool hasJoined = (read.kind == RoomFounded || read.kind == RoomJoined) && read.concernsPlayer;
    const bool hasLeft = (read.kind == RoomExpelled && read.concernsPlayer) || (read.kind == RoomLeft && read.isOwn);
    if (hasJoined || hasLeft) ChatServiceLumo::postIsChatRoomMemberFlag(roomId, hasJoined);
}

void tellMembers(const RoomMessage& read, const std::string& roomId) {
    // This case must come before the general RoomJoined case below: the message names just the
    // newcomers, so a player who has joined needs the complete list from the server.
    if (read.kind == RoomJoined && read.concernsPlayer)
        mailbox()->getChatRoomMember(roomId);
    else if (read.kind == RoomFounded)
        ChatServiceLumo::setChannelMemberArray(ChatServiceLumo::RoomChannel, roomId, boost::join(read.memberUids, "_"));
    else if (read.kind == RoomJoined || read.kind == RoomExpelled)
        ChatServiceLumo::updateChannelMemberArray(ChatServiceLumo::RoomChannel, roomId, boost::join(read.memberUids, "_"),
                                                  read.kind == RoomJoined);
    else if (read.kind == RoomLeft)
        ChatServiceLumo::updateChannelMemberArray(ChatServiceLumo::RoomChannel, roomId, read.senderUid, false);
}

// Copies the members into the form that RoomMessage reads. A member without a picture version gets
// -1.
Array* membersOf(const Json& list) {
    Array* members = Array::create();
    for (const Json& member : list)
        members->addObject(rowOf({{"name", member.getString("name")},
                                  {"uid", member.getString("uid")},
                                  {"pic", member.getString("pic")},
                                  {"picVer", Integer::create(member.getInt("picVer", -1))}}));
    return members;
}
}

// Commands

void MailController::setChatRoomInfo(const std::string& roomName, const std::string& memberNames, const std::string& memberUids) {
    pendingRoomName = roomName;
    pendingMemberNames = memberNames;
    pendingMemberUids = memberUids;
}

// Founds a room from the draft of setChatRoomInfo. Nothing is sent unless the draft has both names
// and uids; the room's name may be empty.
void MailController::createChatRoom(const std::string& firstMessage) {
    if (pendingMemberNames.empty() || pendingMemberUids.empty()) return;
    Array* uids = Array::create();
    for (const std::string& uid : CCCommonUtils::splitString(pendingMemberUids, "|")) uids->addObject(String::create(uid));
    Outcome founding(this);
    // The handler captures copies, because the draft is cleared right after sending. If the
    // command fails, the copies restore the draft and the player can try again.
    founding.failed(
        [this, name = pendingRoomName, names = pendingMemberNames, members = pendingMemberUids] { setChatRoomInfo(name, names, members); });
    (new CreateChatRoomCommand(uids, pendingRoomName, firstMessage))->sendAndRelease(founding);
    setChatRoomInfo("", "", "");
}

void MailController::createChatRoom(const std::string&, Array* memberUids, const std::string& name, const std::string& firstMessage) {
    (new CreateChatRoomCommand(memberUids, name, firstMessage))->sendAndRelease();
}

void MailController::inviteChatRoomMembers(const std::string&, Array* uids, const std::string& roomId) {
    (new InviteChatRoomMemberCommand(uids, roomId))->sendAndRelease();
}

void MailController::kickChatRoomMembers(const std::string&, Array* uids, const std::string& roomId) {
    (new KickChatRoomMemberCommand(uids, roomId))->sendAndRelease();
}

void MailController::modifyChatRoomName(const std::string& name, const std::string& roomId) {
    (new ModifyChatRoomNameCommand(roomId, name))->sendAndRelease();
}

void MailController::quitChatRoom(const std::string& roomId) { (new QuitChatRoomCommand(roomId))->sendAndRelease(); }

void MailController::quitAllChatRoom() {
    // Without rooms there is nothing to quit, so no command goes out.
    if (m_chatRoomIds->count()) (new QuitChatRoomArrayCommand(m_chatRoomIds))->sendAndRelease();
}

void MailController::getChatRoomMember(const std::string& roomId) { (new GetChatRoomMemberCommand(roomId))->sendAndRelease(); }

void MailController::initChatRoomList() { (new GetChatRoomListCommand)->sendAndRelease(); }

void MailController::getAllianceMember() {
    const PlayerInfo& player = data()->playerInfo;
    // The candidates for an invitation come from the alliance, so the request needs both enabled
    // chat rooms and an alliance.
    if (m_chatRoomEnable && player.isInAlliance()) (new GetInviteeCommand(player.getAllianceId()))->sendAndRelease();
}

void MailController::sendChatRoomMsg(const std::string& message, const std::string& roomId, const Outcome& outcome) {
    (new SendChatRoomMsgCommand(message, roomId))->sendAndRelease(outcome);
}

// Ignores the flag, and sends nothing if the count is zero or negative. getChatRoomMsgRecord
// relies on this when no older messages are needed.
void MailController::requestChatRoomMsgRecord(bool, int sequenceId, int count, const std::string& roomId) {
    if (count > 0) (new GetChatRoomMsgCommand(sequenceId, count, roomId))->sendAndRelease();
}

// Requests older messages if only a few are loaded. The message at index 0 is the oldest one, as
// parseChatRoomDic inserts history at the front.
void MailController::getChatRoomMsgRecord(bool flag, const std::string& roomId) {
    constexpr int wantedLines = 20;
    const MailInfo* room = roomId.empty() ? nullptr : find(roomId);
    const MailDialogInfo* oldest = room && room->dialogs ? room->dialogs->at<MailDialogInfo>(0) : nullptr;
    if (!oldest) return;
    // With 5 messages loaded and the oldest numbered 50, start is 50 + 5 - 20 - 1 = 34 and the
    // count is 16. With 5 loaded from number 8, the sum is -8, so start becomes 1 and the count 7.
    // From 21 loaded messages on, the count is no longer positive.
    const int start = std::max(1, oldest->sequenceId + static_cast<int>(room->dialogs->count()) - wantedLines - 1);
    requestChatRoomMsgRecord(flag, start, oldest->sequenceId - start, roomId);
}

// Messages

Dictionary* MailController::parseChatRoomJsonMsg(const Json& outer, const Json& body) {
    const int kind = static_cast<int>(body.getInt("type", -1));
    Dictionary* content = rowOf({{"type", Integer::create(kind)}});
    if (kind == RoomWords || kind == RoomRenamed)
        fill(content, {{"msg", body.getString("msg")}});
    else if (body.item("msg").isArray())
        fill(content, {{"msg", membersOf(body.item("msg"))}});
    Dictionary* message = rowOf({{"body", content}, {"time", outer.item("time").isText() ? outer.getString("time") : ""}});
    for (const char* key : {"senderName", "senderUid", "seqId", "lastUpdateTime", "name", "roomId"})
        fill(message, {{key, outer.getString(key)}});
    return message;
}

// Returns the decoded message, or null if the room has no id or if a mere refresh concerns an
// unknown room. The returned message is not necessarily part of the room's dialogs: a new founding
// message only creates the room.
MailDialogInfo* MailController::parseChatRoomDic(const Dictionary* news, bool updateMembers, bool refreshOnly, bool isNewMessage) {
    const std::string roomId = news->stringForKey("roomId");
    Ref<MailInfo> room = find(roomId);
    if (roomId.empty() || (!room && refreshOnly)) return nullptr;
    const RoomMessage read(news);
    const Dictionary* line = asMailMessage(news, read);
    // A known room keeps its data, unless the caller asks for a refresh including the members.
    if (!room || (refreshOnly && updateMembers)) {
        if (!room) mails[roomId] = room = MailInfo::create();
        room->parse(line);
        room->chatRoomId = roomId;
    }
    if (ChatServiceLumo::enableChatRoom && m_chatRoomEnable) {
        // Old messages must not report membership, since the player may have joined or left again
        // since then.
        if (isNewMessage) tellMembership(read, roomId);
        if (updateMembers && !read.memberUids.empty()) tellMembers(read, roomId);
    }

    MailDialogInfo* message = MailDialogInfo::create(line);
    if (!isNewMessage) {
        // Each message of the history goes to the front, so a batch must be passed from newest to
        // oldest to end up in order. Rooms whose dialogs are not loaded skip it.
        if (room->dialogs) room->dialogs->insertObject(message, 0);
    } else if (read.kind != RoomFounded) {
        // The words of a renaming are the new name of the room.
        if (read.kind == RoomRenamed) room->fromName = read.words;
        takeLatest(*room, message);
        ++data()->mailCount.personalUnread;
        ++data()->mailCount.personalCount;
        ++room->unread;
        // The contents count as outdated from now on, so that they are fetched again.
        room->contentFetched = false;
    }
    return message;
}

// Removing rooms

void MailController::dropChatRoom(const std::string& roomId) {
    // The reference keeps the room alive while it is removed from the mailbox.
    const Ref<MailInfo> room = find(roomId);
    if (!room) return;
    drop(roomId, room->unread);
    ChatServiceLumo::deleteChatRoom(roomId);
}

void MailController::removeChatRoomDialog(const std::string& roomId, int rowIndex) {
    dropChatRoom(roomId);
    post("mailListDelete", Integer::create(rowIndex));
}

void MailController::removeSlectChatRoom(const std::string& roomId) {
    dropChatRoom(roomId);
    post("mailListChange");
}

void MailController::deleteChatRoomById(const std::string& roomId) {
    const MailInfo* room = find(roomId);
    // Rooms share `mails` with ordinary mails, so the type is checked before anything is dropped.
    if (ChatServiceLumo::enableNativeMail && room && room->type == MailInfo::ChatRoom) removeSlectChatRoom(roomId);
}

}
