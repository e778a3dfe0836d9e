#pragma once

#include <string>

class DseSimpleRank;

namespace engine {
class Dictionary;
}

namespace game {

/// Puts a leaderboard into the model, in place of the last one of its family, and tells the screens.
class SimpleRankReceive {
public:
    static void handleResponse(const DseSimpleRank& reply);

    // One for each board. The answer's "params" hold "selfRanking" and the rows as "ranking".
    static void handleAllianceRankList(const engine::Dictionary* answer);
    static void handleAllianceKillRankList(const engine::Dictionary* answer);
    static void handlePlayerRankList(const engine::Dictionary* answer);
    static void handlePlayerKillRankList(const engine::Dictionary* answer);
    static void handlePlayerBuildingRankList(const engine::Dictionary* answer);
    static void handlePlayerLevelRankList(const engine::Dictionary* answer);

    // The boards of one family differ only in their score. `board` holds "selfRanking" and, under `listKey`, the rows.
    static void takeAlliances(const engine::Dictionary* board, const std::string& listKey);
    static void takePlayers(const engine::Dictionary* board, const std::string& listKey);
};

}
