#pragma once

#include "Classes/command/events/TolerantCommand.h"

namespace game {

/// Base class of the events' commands that show a refusal in a dialog.
class EventCommand : public TolerantCommand {
protected:
    using TolerantCommand::TolerantCommand;
    void handleError(engine::Dictionary* params) override;
};

/// Requests the current score event. No server answers this command.
class ActivityEventCommand : public EventCommand {
public:
    ActivityEventCommand() : EventCommand("score.login") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the player's points in previous score events. Unused in the game.
class ActivityScoreHistoryCommand : public EventCommand {
public:
    ActivityScoreHistoryCommand() : EventCommand("score.history") {}
};

/// Requests the winners of previous score events. The game sends `request::eventHistory` instead.
class ActivityLastHistoryCommand : public EventCommand {
public:
    ActivityLastHistoryCommand() : EventCommand("score.top.history") {}
};

/// Requests all details of the current score event. The game sends `request::eventDetails` instead.
class GetActivityDetailCommand : public CommandBase {
public:
    GetActivityDetailCommand() : CommandBase("score.info") {}
};

// The event in which monsters besiege the alliance

/// Requests the state of the siege and the alliance's results.
class MonsterSiegeActivityInfoCommand : public EventCommand {
public:
    MonsterSiegeActivityInfoCommand() : EventCommand("monster.siege.activity.info") {}
};

/// Requests the siege's goals and rewards.
class MonsterSiegeRewardInfoCommand : public EventCommand {
public:
    MonsterSiegeRewardInfoCommand() : EventCommand("monster.siege.reward.info") {}
};

/// Starts the monsters' siege of the alliance.
class MonsterSiegeStartCommand : public EventCommand {
public:
    MonsterSiegeStartCommand() : EventCommand("monster.siege.start") {}
};

/// Requests the siege's ranking of alliances. Unused in the game.
class GeAlliancetRankInfoCommand : public TolerantCommand {
public:
    GeAlliancetRankInfoCommand() : TolerantCommand("ms.get.top.info") {}
};

/// Requests the siege's ranking of players. Unused in the game.
class GetUserRankInfoCommand : public TolerantCommand {
public:
    GetUserRankInfoCommand() : TolerantCommand("ms.get.user.top.info") {}
};

// The event in which kingdoms fight each other

/// Connects the player to another server. `params` contains this server's address ("serverInfo") and the player's id there ("uid"). If
/// these are invalid, the player stays on the current server and sees an error.
void switchServer(const engine::Dictionary* params);

/// Takes the player to the fight between kingdoms. The game always passes an empty `itemUuid`.
class CrossServiceActivityCommand : public EventCommand {
public:
    explicit CrossServiceActivityCommand(const std::string& itemUuid) : EventCommand("ckf.access") { putParam("itemUUid", itemUuid); }

private:
    void handleAnswer(engine::Dictionary* params) override { switchServer(params); }
};

/// Ends the player's part in the fight between kingdoms: reconnects to the player's own kingdom.
class CSALeaveCommand : public EventCommand {
public:
    CSALeaveCommand() : EventCommand("ckf.leave") {}

private:
    void handleAnswer(engine::Dictionary* params) override { switchServer(params); }
};

// Events on the world map

/// Base class of the commands for events on the world map. They show a refusal as a hint, not in a dialog.
class WorldEventCommand : public TolerantCommand {
protected:
    using TolerantCommand::TolerantCommand;
    void handleError(engine::Dictionary* params) override;
};

/// Requests the start and end times of the events on the map. No server answers this command.
class WorldActivityGetCommand : public WorldEventCommand {
public:
    WorldActivityGetCommand() : WorldEventCommand("act.ls") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Requests the location of the boss monster. Unused in the game.
class GetACTBossCommand : public WorldEventCommand {
public:
    GetACTBossCommand() : WorldEventCommand("get.act.boss.point") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

}
