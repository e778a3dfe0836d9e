#pragma once

#include <string>

namespace game {

/// Replaces the stored server address if that server has moved. The setting "movedServers" has pairs "old address=new host name", separated
/// by ";".
void followMovedServer();

/// The server that was chosen for the next log-in, for example by moving to another kingdom. It overrides the server that the account
/// service names. The choice survives a restart and is used once.
struct ServerChoice {
    std::string host, port, zone, uid;

    /// Stores the choice, or returns false if `host` or `port` is invalid or `uid` is empty.
    bool keep() const;
    /// Reads the stored choice, and marks it as used. Returns false if there is no unused one.
    bool take();
};

}
