#pragma once

#include "Classes/net/ErrorDialogCommand.h"

namespace game {

/// Claims a quest's reward. The game sends `request::takeQuestReward` instead.
class QuestRewardCommand : public ErrorDialogCommand {
public:
    QuestRewardCommand(std::string questId, bool isMainQuest)
        : ErrorDialogCommand("task.reward.get"), m_questId(std::move(questId)), m_isMainQuest(isMainQuest) {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
    std::string m_questId;
    bool m_isMainQuest;
};

/// Requests the rewards of the quests. Unused in the game.
class QuestRewardInfoGetCommand : public CommandBase {
public:
    QuestRewardInfoGetCommand() : CommandBase("task.reward.info") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Reports a quest as done. Unused in the game.
class QuestSubmitCommand : public CommandBase {
public:
    explicit QuestSubmitCommand(const std::string& questId) : CommandBase("task.submit") { putParam("taskId", questId); }
};

/// Reports that the player has agreed to update the game or to like its page.
class FSTaskCommand : public CommandBase {
public:
    enum Platform { Store = 1, SocialNetwork = 2 };
    explicit FSTaskCommand(int platform) : CommandBase("praise.receive") { putParam("platforom", platform); }
};

/// Claims the reward for the lowest lord level whose reward the player has not claimed yet. The game sends `request::collectLevelReward`
/// instead.
class UserLevelRewardCommand : public ErrorDialogCommand {
public:
    UserLevelRewardCommand() : ErrorDialogCommand("levelUp.reward") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Spins the reels of the log-in reward. Unused in the game.
class LoginRewardCommand : public CommandBase {
public:
    LoginRewardCommand() : CommandBase("loginAward.receive") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

}
