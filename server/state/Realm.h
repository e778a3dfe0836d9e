#pragma once

#include <map>
#include <string>

#include "server/PlayerState.h"

namespace server {

/// All that the server knows: its players, and in its records what belongs to none of them alone.
struct Realm : Records {
    /// By user id.
    std::map<std::string, PlayerState> players;

    enum class Start { New, Sample };
    /// Founds a city, with what every feature adds to it.
    PlayerState& addPlayer(const std::string& uid, const std::string& openId, Start start);

    /// As one message, kept::Realm.
    std::string serialize() const;
    /// False when the bytes are no realm.
    bool parse(const std::string& bytes);
};

}
