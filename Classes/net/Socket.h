#pragma once

#include <memory>
#include <string>

namespace game {

/// The connection to the game server. Each connection has its own thread, which connects, sends and receives. The main thread queues
/// requests and takes replies, and never blocks.
class Socket {
public:
    enum class State { Closed, Connecting, Connected };

    Socket();
    ~Socket();
    /// Sets the buffer sizes in bytes for later connections. The buffer for replies is fixed, the one for requests can grow.
    void Init(int readSize, int writeSize);

    /// Closes the current connection and starts a new one.
    void Connect(const std::string& host, const std::string& port);
    /// Closes the connection. Unsent requests and replies that have not been taken are lost.
    void Close();
    /// A connection that the server has closed counts as connected until all complete replies have been taken.
    State getState() const;

    /// The state of the current connection, for the log-in's time limit and for tests.
    struct Progress {
        /// The number of connections started so far, including this one.
        int number = 0;
        bool isConnecting = false;
        /// The local port, or 0 while not connected.
        int port = 0;
        long long queuedBytes = 0, receivedBytes = 0;
        /// True while the buffer for replies is full.
        bool isFull = false;
    };
    Progress getProgress() const;

    /// Queues the log-in line, even before the connection is established. A line that is too long closes the connection.
    void SendMessage(const std::string& line);
    /// Queues a request. False if the request cannot be sent.
    bool SendMessage(int id, int index, const std::string& payload);
    /// Passes the next complete reply, if there is one, to `NetManager::HandMessage`.
    void dispatchMessage();

private:
    struct Connection;
    int m_readSize = 0, m_writeSize = 0, m_begun = 0;
    std::shared_ptr<Connection> m_connection;
};

}
