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

    // `board` holds "selfRanking" and, under `listKey`, the rows. The boards of one family differ only in their score.
    static void handleAllianceRankList(const engine::Dictionary* board, const std::string& listKey);
    static void handlePlayerRankList(const engine::Dictionary* board, const std::string& listKey);
};

}
