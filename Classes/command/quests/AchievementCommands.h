#pragma once

#include "Classes/command/quests/QuestCommands.h"

namespace game {

/// Requests the player's achievements.
class AchieveGetCommand : public ToldCommand {
public:
    AchieveGetCommand() : ToldCommand("achieve.ls") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the player's medals.
class MedalInitCommand : public ToldCommand {
public:
    MedalInitCommand() : ToldCommand("medal.list") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Reports that the player has opened the achievements for the first time.
class AchieveFindCmd : public ToldCommand {
public:
    AchieveFindCmd() : ToldCommand("achieve.find") {}
};

/// Saves which medal the player wears.
class MedalSaveCommand : public ToldCommand {
public:
    explicit MedalSaveCommand(const std::string& medalId) : ToldCommand("medal.save") { putParam("medal", medalId); }
};

/// Claims an achievement's reward.
class AchieveGetRewardCommand : public ToldCommand {
public:
    explicit AchieveGetRewardCommand(const std::string& id) : ToldCommand("achieve.reward") { putParam("id", id); }

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Accepts an achievement as a task.
class AchieveReceiveCommand : public ToldCommand {
public:
    explicit AchieveReceiveCommand(const std::string& id) : ToldCommand("achieve.receive") { putParam("id", id); }
};

/// Requests the daily tasks and their reward boxes.
class DailyAcitveInitCmd : public ToldCommand {
public:
    DailyAcitveInitCmd() : ToldCommand("daily.quest.ls") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Opens the next reward box of the daily tasks.
class DailyActiveRewardCmd : public ToldCommand {
public:
    DailyActiveRewardCmd() : ToldCommand("daily.quest.reward") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
};

/// Reports that the player has opened the daily tasks for the first time.
class DailyActiveFirstCmd : public ToldCommand {
public:
    DailyActiveFirstCmd() : ToldCommand("questReward.first") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

}
