#pragma once

#include <memory>
#include <string>

namespace game {

/// Sends requests to the game server and receives replies. Each connection has its own thread for this, so the main thread never has to
/// wait.
class Socket {
public:
    enum class State { Closed, Connecting, Connected };

    Socket();
    ~Socket();
    /// Sets the sizes in bytes of the buffers for replies and for requests, for all later connections. Only the buffer for requests can
    /// grow.
    void Init(int readSize, int writeSize);

    /// Closes the current connection and starts a new one.
    void Connect(const std::string& host, const std::string& port);
    /// Closes the connection. Requests that have not been sent and replies that have not been handled are lost.
    void Close();
    /// Returns the state of the connection. If the server has closed it, it still counts as connected until all complete replies have been
    /// handled.
    State getState() const;

    /// Details about the current connection.
    struct Progress {
        /// The number of connections that have been started so far, including the current one.
        int number = 0;
        bool isConnecting = false;
        /// The port on this device that the connection uses, or 0 if there is no connection.
        int port = 0;
        long long queuedBytes = 0, receivedBytes = 0;
        /// True while the next reply has arrived only in part. Complete replies that wait to be handled do not count.
        bool hasPartOfReply = false;
        /// True while the buffer for replies has no room left.
        bool isFull = false;
    };
    Progress getProgress() const;

    /// Sends the line for the log-in as soon as the connection is established. A line that is too long closes the connection.
    void SendMessage(const std::string& line);
    /// Sends a request. Returns false if this is not possible.
    bool SendMessage(int id, int index, const std::string& payload);
    /// Passes the next complete reply, if there is one, to `NetManager::HandMessage`.
    void dispatchMessage();

private:
    struct Connection;
    int m_readSize = 0, m_writeSize = 0, m_begun = 0;
    std::shared_ptr<Connection> m_connection;
};

}
