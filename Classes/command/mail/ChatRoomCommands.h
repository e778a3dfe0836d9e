#pragma once

// Named commands for chat rooms, and the handler for their events.

#include <string>

#include "Classes/command/mail/MailCommands.h"

namespace game {

/// The types of messages in a chat room.
enum RoomEvent { RoomFounded, RoomJoined, RoomExpelled, RoomLeft, RoomWords, RoomRenamed };

/// Base class of most commands for chat rooms. `handleRecieve` also returns false if the server refuses the command or if the reply cannot
/// be used.
class ChatRoomCommand : public CommandBase {
public:
    ChatRoomCommand(const std::string& name, const std::string& roomId) : CommandBase(name), m_roomId(roomId) {
        if (!roomId.empty()) putParam("id", roomId);
    }
    bool handleRecieve(Dictionary* reply) override { return CommandBase::handleRecieve(reply) && m_isUsable; }

protected:
    void handleError(Dictionary* params) override {
        m_isUsable = false;
        CommandBase::handleError(params);
    }

    std::string m_roomId;
    bool m_isUsable = true;
};

struct CreateChatRoomCommand : CommandBase {
    CreateChatRoomCommand(Array* memberUids, const std::string& name, const std::string& firstMessage) : CommandBase("chat.room.mk") {
        putParam("name", name);
        putParam("members", memberUids);
        if (!firstMessage.empty()) putParam("msg", firstMessage);
    }
};

struct InviteChatRoomMemberCommand : ChatRoomCommand {
    InviteChatRoomMemberCommand(Array* uids, const std::string& roomId) : ChatRoomCommand("chat.room.member.invite", roomId) {
        putParam("members", uids);
    }
};

struct KickChatRoomMemberCommand : ChatRoomCommand {
    KickChatRoomMemberCommand(Array* uids, const std::string& roomId) : ChatRoomCommand("chat.room.member.kick", roomId) {
        putParam("members", uids);
    }
};

struct ModifyChatRoomNameCommand : ChatRoomCommand {
    ModifyChatRoomNameCommand(const std::string& roomId, const std::string& name) : ChatRoomCommand("chat.room.name", roomId) {
        putParam("name", name);
    }
};

struct SendChatRoomMsgCommand : ChatRoomCommand {
    SendChatRoomMsgCommand(const std::string& message, const std::string& roomId) : ChatRoomCommand("chat.room.send", roomId) {
        if (!message.empty()) putParam("msg", message);
    }
};

struct QuitChatRoomCommand : CommandBase {
    explicit QuitChatRoomCommand(const std::string& roomId) : CommandBase("chat.room.member.quit") { putParam("id", roomId); }
};

/// Leaves several rooms.
class QuitChatRoomArrayCommand : public CommandBase {
public:
    explicit QuitChatRoomArrayCommand(Array* roomIds) : CommandBase("chat.room.member.quitmult") { putParam("roomids", roomIds); }

private:
    void handleAnswer(Dictionary* params) override;
};

/// Fetches the player's rooms, each with its latest message. Unused in the game.
class GetChatRoomListCommand : public ChatRoomCommand {
public:
    GetChatRoomListCommand() : ChatRoomCommand("chat.room.user.rooms", "") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Requests the members of a room. The answer has no effect.
class GetChatRoomMemberCommand : public ChatRoomCommand {
public:
    explicit GetChatRoomMemberCommand(const std::string& roomId) : ChatRoomCommand("chat.room.members", roomId) {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Fetches older messages of a room.
class GetChatRoomMsgCommand : public ChatRoomCommand {
public:
    GetChatRoomMsgCommand(int sequenceId, int count, const std::string& roomId) : ChatRoomCommand("chat.room.msg", roomId) {
        putParam("seqId", std::to_string(sequenceId));
        putParam("count", count);
    }

private:
    void handleAnswer(Dictionary* params) override;
};

/// Requests the allies who can be invited to a chat room. A granted answer has no effect.
class GetInviteeCommand : public MailCommand {
public:
    explicit GetInviteeCommand(const std::string& allianceId) : MailCommand("chat.room.invitee") { putParam("allianceId", allianceId); }

private:
    void handleAnswer(Dictionary* params) override;
};

/// Handler for new messages in a chat room.
class ChatRoomMsgPush {
public:
    static void handleResponse(Dictionary* push);
};

}
