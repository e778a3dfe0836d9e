#pragma once

#include "Classes/command/quests/QuestCommands.h"

namespace game {

/// Requests the player's achievements.
class AchieveGetCommand : public ErrorDialogCommand {
public:
    AchieveGetCommand() : ErrorDialogCommand("achieve.ls") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the player's medals.
class MedalInitCommand : public ErrorDialogCommand {
public:
    MedalInitCommand() : ErrorDialogCommand("medal.list") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Reports that the player has opened the achievements. Unused in the game.
class AchieveFindCmd : public ErrorDialogCommand {
public:
    AchieveFindCmd() : ErrorDialogCommand("achieve.find") {}
};

/// Saves which medal the player wears. Unused in the game.
class MedalSaveCommand : public ErrorDialogCommand {
public:
    explicit MedalSaveCommand(const std::string& medalId) : ErrorDialogCommand("medal.save") { putParam("medal", medalId); }
};

/// Claims an achievement's reward. Unused in the game.
class AchieveGetRewardCommand : public ErrorDialogCommand {
public:
    explicit AchieveGetRewardCommand(const std::string& id) : ErrorDialogCommand("achieve.reward") { putParam("id", id); }

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Accepts an achievement as a task. Unused in the game.
class AchieveReceiveCommand : public ErrorDialogCommand {
public:
    explicit AchieveReceiveCommand(const std::string& id) : ErrorDialogCommand("achieve.receive") { putParam("id", id); }
};

/// Requests the daily tasks and their reward boxes.
class DailyAcitveInitCmd : public ErrorDialogCommand {
public:
    DailyAcitveInitCmd() : ErrorDialogCommand("daily.quest.ls") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Opens the next reward box of the daily tasks. Unused in the game.
class DailyActiveRewardCmd : public ErrorDialogCommand {
public:
    DailyActiveRewardCmd() : ErrorDialogCommand("daily.quest.reward") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Reports that the player has opened the daily tasks. Unused in the game.
class DailyActiveFirstCmd : public ErrorDialogCommand {
public:
    DailyActiveFirstCmd() : ErrorDialogCommand("questReward.first") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

}
