#pragma once

class DseAllianceOpt;
class ExUserAlliance;

namespace engine {
class Dictionary;
}

namespace game {

/// Handles the answers to the alliance's requests. The data goes to the request's callback and to the screens that
/// observe it; the tables in the source files list both.
class AllianceOptReceice {
public:
    static void handleResponse(DseAllianceOpt& reply, int index);

    /// Returns the alliance's record, including the player's rank.
    static engine::Dictionary* rowOfOwn(const ExUserAlliance& membership);
};

}
