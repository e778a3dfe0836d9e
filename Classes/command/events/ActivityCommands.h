#pragma once

#include "Classes/command/events/TolerantCommand.h"

namespace game {

/// A command of the events whose refusal the player reads in a dialog.
class EventCommand : public TolerantCommand {
protected:
    using TolerantCommand::TolerantCommand;
    void handleError(engine::Dictionary* params) override;
};

/// Asks for the score event that runs now.
class ActivityEventCommand : public EventCommand {
public:
    ActivityEventCommand() : EventCommand("score.login") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// The player's points in past runs.
class ActivityScoreHistoryCommand : public EventCommand {
public:
    ActivityScoreHistoryCommand() : EventCommand("score.history") {}
};

/// The winners of past runs.
class ActivityLastHistoryCommand : public EventCommand {
public:
    ActivityLastHistoryCommand() : EventCommand("score.top.history") {}
};

/// All about the score event that runs now.
class GetActivityDetailCommand : public CommandBase {
public:
    GetActivityDetailCommand() : CommandBase("score.info") {}
};

// The monsters' siege

/// Where the alliance stands in it.
class MonsterSiegeActivityInfoCommand : public EventCommand {
public:
    MonsterSiegeActivityInfoCommand() : EventCommand("monster.siege.activity.info") {}
};

/// Its goals and rewards.
class MonsterSiegeRewardInfoCommand : public EventCommand {
public:
    MonsterSiegeRewardInfoCommand() : EventCommand("monster.siege.reward.info") {}
};

/// Calls the monsters.
class MonsterSiegeStartCommand : public EventCommand {
public:
    MonsterSiegeStartCommand() : EventCommand("monster.siege.start") {}
};

/// The best alliances.
class GeAlliancetRankInfoCommand : public TolerantCommand {
public:
    GeAlliancetRankInfoCommand() : TolerantCommand("ms.get.top.info") {}
};

/// The best lords.
class GetUserRankInfoCommand : public TolerantCommand {
public:
    GetUserRankInfoCommand() : TolerantCommand("ms.get.user.top.info") {}
};

// The fight between kingdoms

/// Goes on at the server that "serverInfo" names, as the account "uid". Without an address the player stays, and is told so.
void switchServer(const engine::Dictionary* params);

/// Enters it with a ticket.
class CrossServiceActivityCommand : public EventCommand {
public:
    explicit CrossServiceActivityCommand(const std::string& itemUuid) : EventCommand("ckf.access") { putParam("itemUUid", itemUuid); }

private:
    void handleAnswer(engine::Dictionary* params) override { switchServer(params); }
};

/// Returns to the own kingdom.
class CSALeaveCommand : public EventCommand {
public:
    CSALeaveCommand() : EventCommand("ckf.leave") {}

private:
    void handleAnswer(engine::Dictionary* params) override { switchServer(params); }
};

// The world map's events

/// A command of theirs: its refusal is only a hint.
class WorldEventCommand : public TolerantCommand {
protected:
    using TolerantCommand::TolerantCommand;
    void handleError(engine::Dictionary* params) override;
};

/// When they start and end.
class WorldActivityGetCommand : public WorldEventCommand {
public:
    WorldActivityGetCommand() : WorldEventCommand("act.ls") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

/// Shows the event's boss on the map.
class GetACTBossCommand : public WorldEventCommand {
public:
    GetACTBossCommand() : WorldEventCommand("get.act.boss.point") {}

private:
    void handleAnswer(engine::Dictionary* params) override;
};

}
