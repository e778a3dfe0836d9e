#pragma once

#include <string>

namespace game {

/// A server that has got another address keeps its players: the stored one gives way to the name that leads there now. The
/// setting "movedServers" holds pairs "address=name" with ";" between them.
void followMovedServer();

/// A server that the next log-in goes to, whatever the account service names: the player has moved to another kingdom, or
/// picked it from the list. Kept over a restart, and honoured once.
struct ServerChoice {
    std::string host, port, zone, uid;

    /// False, and nothing is kept, when it is no address.
    bool keep() const;
    /// False when none is pending; afterwards none is.
    bool take();
};

}
