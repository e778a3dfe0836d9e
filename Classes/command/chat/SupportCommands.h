#pragma once

#include "Classes/command/chat/ChatCommands.h"

namespace game {

// Commands for moderators, and for players who look for one

struct MODRewardInfoCommand : ChatCommand {
    MODRewardInfoCommand() : ChatCommand("mod.get.gold.info") {}
};

struct MODRewardCommand : ChatCommand {
    MODRewardCommand() : ChatCommand("mod.get.gold") {}
    void handleAnswer(Dictionary* params) override;
};

struct MODGetUserInfoCommand : ChatCommand {
    MODGetUserInfoCommand(int serverId, const std::string& name);
    void handleAnswer(Dictionary* params) override;
};

struct MODSetCommand : ChatCommand {
    MODSetCommand(int serverId, const std::string& uid);
    void handleAnswer(Dictionary* params) override;
};

struct MODGetServerModInfoCommand : ChatCommand {
    explicit MODGetServerModInfoCommand(int serverId) : ChatCommand("mod.search.mod") { putParam("serverId", serverId); }
};

struct MODLanGetCommand : ChatCommand {
    MODLanGetCommand() : ChatCommand("modlang.list.get") {}
};

/// Requests a moderator who speaks this language. The game does not open the page that sends this command.
struct MODCommand : ChatCommand {
    explicit MODCommand(const std::string& language) : ChatCommand("mod.choose") { putParam("lang", language); }
};

// The questionnaire for testers

struct TestFeedBackCommand : CommandBase {
    TestFeedBackCommand() : CommandBase("suggestion.get") {}
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

struct TestFeedBackSaveCommand : CommandBase {
    TestFeedBackSaveCommand(const std::string& version, int index, const std::string& answer, const std::string& name, int serverId);
};

/// Sends the command, which is deleted afterwards. `answered` gets the "params" of a successful reply.
void askFor(CommandBase* command, Outcome outcome, std::function<void(Dictionary*)> answered);

}
