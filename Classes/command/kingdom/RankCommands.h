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

class AllianceRankListCommand : public RankListCommand {
public:
    AllianceRankListCommand();
};

class AllianceKillRankListCommand : public RankListCommand {
public:
    AllianceKillRankListCommand();
};

class PlayerRankListCommand : public RankListCommand {
public:
    PlayerRankListCommand();
};

class PlayerKillRankListCommand : public RankListCommand {
public:
    PlayerKillRankListCommand();
};

class PlayerBuildingRankListCommand : public RankListCommand {
public:
    PlayerBuildingRankListCommand();
};

class PlayerLevelRankListCommand : public RankListCommand {
public:
    PlayerLevelRankListCommand();
};

}
