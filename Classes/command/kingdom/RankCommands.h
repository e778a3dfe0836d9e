#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// A leaderboard asked for by name.
class RankListCommand : public CommandBase {
protected:
    enum Family { Alliances, Players };
    RankListCommand(const std::string& name, Family family);

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

    Family m_family;
};

/// Alliances by power.
class AllianceRankListCommand : public RankListCommand {
public:
    AllianceRankListCommand();
};

/// Alliances by kills.
class AllianceKillRankListCommand : public RankListCommand {
public:
    AllianceKillRankListCommand();
};

/// Players by power.
class PlayerRankListCommand : public RankListCommand {
public:
    PlayerRankListCommand();
};

/// Players by kills.
class PlayerKillRankListCommand : public RankListCommand {
public:
    PlayerKillRankListCommand();
};

/// Players by their castle's level.
class PlayerBuildingRankListCommand : public RankListCommand {
public:
    PlayerBuildingRankListCommand();
};

/// Players by their lord's level.
class PlayerLevelRankListCommand : public RankListCommand {
public:
    PlayerLevelRankListCommand();
};

}
