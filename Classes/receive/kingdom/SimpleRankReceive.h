#pragma once

class DseSimpleRank;

namespace game {

/// The rankings of players and alliances.
class SimpleRankReceive {
public:
    static void handleResponse(const DseSimpleRank& reply);
};

}
