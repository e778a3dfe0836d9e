/*
 * Requests leaderboards and passes their rows to SimpleRankReceive. Each command differs only in
 * its name and its family, which the base class stores until the answer arrives.
 */
#include "Classes/command/kingdom/RankCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/receive/kingdom/SimpleRankReceive.h"

namespace game {

RankListCommand::RankListCommand(const std::string& name, Family family) : CommandBase(name), m_family(family) {}

// The family selects both the parser and the key that holds the rows, so a new ranking must pass
// the family that matches its answer. CommandBase::handleAnswer is not called.
void RankListCommand::handleAnswer(Dictionary* params) {
    if (m_family == Alliances)
        SimpleRankReceive::takeAlliances(params, "allianceRanking");
    else
        SimpleRankReceive::takePlayers(params, "serverRanking");
}

// Shows the code itself and ends there, without the inherited handling.
void RankListCommand::handleError(Dictionary* params) { CCCommonUtils::flyText(params->stringForKey("errorCode")); }

AllianceRankListCommand::AllianceRankListCommand() : RankListCommand("alliance.rank", Alliances) {}

AllianceKillRankListCommand::AllianceKillRankListCommand() : RankListCommand("kill.al.rank", Alliances) {}

PlayerRankListCommand::PlayerRankListCommand() : RankListCommand("server.rank", Players) {}

PlayerKillRankListCommand::PlayerKillRankListCommand() : RankListCommand("kill.rank", Players) {}

PlayerBuildingRankListCommand::PlayerBuildingRankListCommand() : RankListCommand("building.rank", Players) {}

PlayerLevelRankListCommand::PlayerLevelRankListCommand() : RankListCommand("level.rank", Players) {}

}
