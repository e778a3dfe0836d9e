#pragma once

class DseAllianceOpt;
class ExUserAlliance;

namespace engine {
class Dictionary;
}

namespace game {

/// Handles the replies to requests about the alliance. The decoded data goes to the request's callback and to screens that observe a
/// notification; a table in the source file lists the decoding function and the notification of each operation.
class AllianceOptReceice {
public:
    static void handleResponse(DseAllianceOpt& reply, int index);

    /// Returns the alliance's record, with the player's rank if the message contains it.
    static engine::Dictionary* rowOfOwn(const ExUserAlliance& membership);
};

}
