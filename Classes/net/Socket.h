#pragma once

#include <memory>
#include <string>

namespace game {

/// The one connection to the game server. Each has a thread of its own that connects and moves the bytes; the main
/// thread queues requests and takes replies, and never waits.
class Socket {
public:
    enum class State { Closed, Connecting, Connected };

    Socket();
    ~Socket();
    /// The room in bytes for the connections to come: fixed for replies, to begin with for requests.
    void Init(int readSize, int writeSize);

    /// Ends the present connection and starts to connect.
    void Connect(const std::string& host, const std::string& port);
    /// What was not sent or not taken yet is dropped.
    void Close();
    /// A connection that the server closed counts as connected until the replies that arrived before are taken.
    State getState() const;

    /// How far the present connection has come, for whoever drives both of its ends.
    struct Progress {
        /// Of all connections begun so far, this one.
        int number = 0;
        bool isConnecting = false;
        /// Its own port while it is connected, or else 0.
        int port = 0;
        long long queuedBytes = 0, receivedBytes = 0;
        /// Replies wait for their turn, and no more fit.
        bool isFull = false;
    };
    Progress getProgress() const;

    /// Queues the log-in line, also while the connection is still being made. One that does not fit ends the connection.
    void SendMessage(const std::string& line);
    /// Queues a request; false when it will not be sent.
    bool SendMessage(int id, int index, const std::string& payload);
    /// Hands the next complete reply, if there is one, to NetManager::HandMessage.
    void dispatchMessage();

private:
    struct Connection;
    int m_readSize = 0, m_writeSize = 0, m_begun = 0;
    std::shared_ptr<Connection> m_connection;
};

}
