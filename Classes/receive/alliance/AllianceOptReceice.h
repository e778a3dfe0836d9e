#pragma once

class DseAllianceOpt;
class ExUserAlliance;

namespace engine {
class Dictionary;
}

namespace game {

/// Answers to the alliance's requests. What they bring goes to whoever asked with a callback and to the screens that
/// listen, as the tables in the source files say.
class AllianceOptReceice {
public:
    static void handleResponse(DseAllianceOpt& reply, int index);

    /// The alliance with the player's rank in it.
    static engine::Dictionary* rowOfOwn(const ExUserAlliance& membership);
};

}
