#pragma once

#include <memory>
#include <string>

#include "Classes/net/Frames.h"

namespace game {

/// The one connection to the game server. Each has a thread of its own that connects and moves the bytes; the main
/// thread queues requests and takes replies, and never waits.
class Socket {
public:
    enum class State { Closed, Connecting, Connected };

    Socket();
    ~Socket();

    /// Ends the present connection and starts to connect; the line is the first thing sent.
    void Connect(const std::string& host, const std::string& port, const std::string& line);
    /// What was not sent or not taken yet is dropped.
    void Close();
    /// A connection that the server closed counts as connected until the replies that arrived before are taken.
    State getState() const;

    /// Queues a request; false when it will not be sent.
    bool SendMessage(int id, int index, const std::string& payload);
    /// The next complete reply, if there is one.
    bool takeReply(frames::Reply& reply);

private:
    struct Connection;
    std::shared_ptr<Connection> m_connection;
};

}
