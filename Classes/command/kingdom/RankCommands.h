#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of the named commands that request a leaderboard. The game sends `request::ranking` instead.
class RankListCommand : public CommandBase {
protected:
    enum Family { Alliances, Players };
    RankListCommand(const std::string& name, Family family);

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

    Family m_family;
};

/// Requests the ranking of alliances by power.
class AllianceRankListCommand : public RankListCommand {
public:
    AllianceRankListCommand();
};

/// Requests the ranking of alliances by kills.
class AllianceKillRankListCommand : public RankListCommand {
public:
    AllianceKillRankListCommand();
};

/// Requests the ranking of players by power.
class PlayerRankListCommand : public RankListCommand {
public:
    PlayerRankListCommand();
};

/// Requests the ranking of players by kills.
class PlayerKillRankListCommand : public RankListCommand {
public:
    PlayerKillRankListCommand();
};

/// Requests the ranking of players by the level of their castle.
class PlayerBuildingRankListCommand : public RankListCommand {
public:
    PlayerBuildingRankListCommand();
};

/// Requests the ranking of players by the level of their lord.
class PlayerLevelRankListCommand : public RankListCommand {
public:
    PlayerLevelRankListCommand();
};

}
