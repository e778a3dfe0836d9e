#pragma once

#include <string>

class DseSimpleRank;

namespace engine {
class Dictionary;
}

namespace game {

/// Stores a leaderboard in the model, replacing the previous one for players or for alliances, and notifies the
/// screens.
class SimpleRankReceive {
public:
    static void handleResponse(const DseSimpleRank& reply);

    // One handler for each leaderboard. The answer's "params" contain "selfRanking" and the rows under "ranking".
    static void handleAllianceRankList(const engine::Dictionary* answer);
    static void handleAllianceKillRankList(const engine::Dictionary* answer);
    static void handlePlayerRankList(const engine::Dictionary* answer);
    static void handlePlayerKillRankList(const engine::Dictionary* answer);
    static void handlePlayerBuildingRankList(const engine::Dictionary* answer);
    static void handlePlayerLevelRankList(const engine::Dictionary* answer);

    // Common part of the handlers for alliances and for players. `board` contains "selfRanking" and the rows under
    // `listKey`.
    static void takeAlliances(const engine::Dictionary* board, const std::string& listKey);
    static void takePlayers(const engine::Dictionary* board, const std::string& listKey);
};

}
