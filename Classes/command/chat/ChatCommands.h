#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/ErrorDialogCommand.h"

namespace game {

/// Base class of commands for chat and support. By default, a refusal is shown as a hint.
class ChatCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

/// Base class of commands that send a text of the player. If there is no reply, a hint says that the text was not sent.
class LetterCommand : public ChatCommand {
public:
    using ChatCommand::ChatCommand;
    ~LetterCommand() override;
    bool handleRecieve(Dictionary* reply) override;

private:
    bool m_isAnswered = false;
};

// Blocking and bans

struct ChatLockCommand : ChatCommand {
    explicit ChatLockCommand(const std::string& uid) : ChatCommand("chat.lock") { putParam("uid", uid); }
    void handleAnswer(Dictionary* params) override;
};

struct ChatUnLockCommand : ChatCommand {
    explicit ChatUnLockCommand(const std::string& uuid) : ChatCommand("chat.unlock") { putParam("uuid", uuid); }
    void handleAnswer(Dictionary* params) override;
};

struct ChatLockInfoCommand : ChatCommand {
    ChatLockInfoCommand() : ChatCommand("chat.shield.list") {}
    void handleAnswer(Dictionary* params) override;
};

struct ChatBanCommand : ChatCommand {
    ChatBanCommand(const std::string& uid, int seconds);
    void handleAnswer(Dictionary* params) override;
};

struct ChatUnBanCommand : ChatCommand {
    explicit ChatUnBanCommand(const std::string& uid) : ChatCommand("chat.unban") { putParam("uid", uid); }
    void handleAnswer(Dictionary* params) override;
};

// Writing messages

/// Sends a notice to the whole kingdom. The player pays with gold if `usePoint` is true, otherwise with the item `itemId`.
struct NoticeChatCommand : LetterCommand {
    NoticeChatCommand(const std::string& text, bool usePoint, int itemId, const std::string& stamp);
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Sends a message to the country channel or the alliance channel. The game sends `request::sendLine` instead.
struct CountryChatCommand : ChatCommand {
    CountryChatCommand(int channel, const std::string& text, int kind);
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

struct SuggestionCommand : LetterCommand {
    explicit SuggestionCommand(const std::string& text) : LetterCommand("suggestion.make") { putParam("contents", text); }
};

// Reading messages

struct GetChatCommand : CommandBase {
    GetChatCommand() : CommandBase("chat.get") {}
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Requests older messages for a channel of the shell's chat screen, from sequence number `start` to `end`. No server answers this command.
struct GetMsgBySeqIdCommand : ChatCommand {
    GetMsgBySeqIdCommand(int start, int end, int screenChannel, const std::string& id);
    void handleAnswer(Dictionary* params) override;
};

/// Requests new messages for the shell's chat screen. `rooms` lists the channels, each with the last message that the screen has, as
/// "id|seqid|type", separated by commas. No server answers this command.
struct GetNewMsgCommand : ChatCommand {
    explicit GetNewMsgCommand(const std::string& rooms);
    void handleAnswer(Dictionary* params) override;
};

struct GetMultiUserInfoCommand : ErrorDialogCommand {
    explicit GetMultiUserInfoCommand(const std::vector<std::string>& uids);
    void handleAnswer(Dictionary* params) override;
};

/// Requests a translation of a message on the message board. No server answers this command.
struct TranslateCommand : CommandBase {
    explicit TranslateCommand(const std::string& text);
    void handleError(Dictionary* params) override;
};

}
