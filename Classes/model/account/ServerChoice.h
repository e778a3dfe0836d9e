#pragma once

#include <string>

namespace game {

/// Replaces the stored server address if that server has moved. The setting "movedServers" has pairs "old address=new host name", separated
/// by ";".
void followMovedServer();

/// The server for the next log-in, when the player has moved to another kingdom or has picked a server from the list. It overrides the
/// server that the account service names. The choice survives a restart and is used once.
struct ServerChoice {
    std::string host, port, zone, uid;

    /// Stores the choice. Returns false and stores nothing if the address is invalid.
    bool keep() const;
    /// Reads the stored choice and deletes it. Returns false if there is none.
    bool take();
};

}
