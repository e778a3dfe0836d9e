#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace server {

/// Base class of the local servers: accepts connections on loopback and handles them on its own thread, or in `step`. Delayed
/// answers follow the game's clock, which a test may have stopped.
class TcpServer {
public:
    TcpServer();
    virtual ~TcpServer();
    TcpServer(const TcpServer&) = delete;
    TcpServer& operator=(const TcpServer&) = delete;

    /// Listens on this port, or on a free one if it is 0. False if the port is taken.
    bool listen(int port = 0);
    int port() const { return m_port; }
    void startThread();
    /// Ends the thread and every connection.
    void stop();
    /// Handles the data that has arrived, after waiting for it at most this long.
    void step(int waitMilliseconds = 0);

    /// How many bytes the server has handled from a client, and how many it has answered with. Tests use this to wait until the server has
    /// finished. The client is identified by its port. A delayed answer counts once it is due.
    struct Progress {
        bool isOpen = false;
        long long handledBytes = 0, answeredBytes = 0;
    };
    Progress progressWith(int port) const;

    /// One client's connection. `close` first sends the queued data, `drop` discards it.
    class Connection {
    public:
        virtual ~Connection();
        void send(std::string bytes, double afterSeconds = 0);
        void close() { m_closing = true; }
        void drop() { m_dropped = true; }

        std::string in;
        /// The maximum number of bytes to send at once; 0 for no limit.
        size_t pieceSize = 0;
        /// Whether a delayed answer also delays all answers after it.
        bool isInOrder = false;

    private:
        friend class TcpServer;
        struct Late {
            std::int64_t due;
            std::string bytes;
        };
        bool read();
        void write();
        bool isDone() const { return m_dropped || (m_closing && m_out.empty() && m_late.empty()); }

        int m_socket = -1, m_port = 0;
        long long m_handledBytes = 0, m_answeredBytes = 0;
        std::string m_out;
        std::vector<Late> m_late;
        bool m_closing = false, m_dropped = false;
    };

protected:
    virtual std::unique_ptr<Connection> accept() = 0;
    /// Called when data has been added to `connection.in`. Removes the part that it has handled.
    virtual void received(Connection& connection) = 0;
    /// Called in each step, after the input has been handled and before output is sent.
    virtual void work() {}
    /// Ends the server thread's wait for input, so that it handles its connections at once.
    void wake();

    /// Protects the connections and what their handling changes.
    mutable std::recursive_mutex m_mutex;
    std::vector<std::unique_ptr<Connection>> m_connections;

private:
    void acceptWaiting();

    int m_listener = -1, m_port = 0;
    int m_wakeUp = -1;
    std::atomic<bool> m_stopping{false};
    std::thread m_thread;
};

}
