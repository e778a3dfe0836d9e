#pragma once

#include <map>
#include <string>

#include "server/PlayerState.h"

namespace server {

/// All that the server knows: its players, and in its records the state that does not belong to a single player.
struct Realm : Records {
    /// All players, by user id.
    std::map<std::string, PlayerState> players;

    enum class Start { New, Sample };
    /// Adds a player with a new city or with the sample city, and lets each feature add its own state for him.
    PlayerState& addPlayer(const std::string& uid, const std::string& openId, Start start);

    /// Returns the realm as the bytes of one message, kept::Realm.
    std::string serialize() const;
    /// Reads what `serialize` has returned; false if the bytes are invalid.
    bool parse(const std::string& bytes);
};

}
