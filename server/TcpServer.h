#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace server {

/// Listens on loopback and keeps its connections, on a thread of its own or stepped by a test. What it sends late, it
/// sends by the game's clock, which a test may have stopped.
class TcpServer {
public:
    TcpServer();
    virtual ~TcpServer();
    TcpServer(const TcpServer&) = delete;
    TcpServer& operator=(const TcpServer&) = delete;

    /// Port 0 takes a free one.
    bool listen(int port = 0);
    int port() const { return m_port; }
    void startThread();
    /// Ends the thread and every connection.
    void stop();
    /// Handles what has come in; waits at most so long for it.
    void step(int waitMilliseconds = 0);

    /// What has passed on the open connection from this port of the client, in bytes. What is to leave later counts then.
    struct Progress {
        bool isOpen = false;
        long long handledBytes = 0, answeredBytes = 0;
    };
    Progress progressWith(int port) const;

    /// One client. Closing lets what is queued leave first; dropping does not.
    class Connection {
    public:
        virtual ~Connection();
        void send(std::string bytes, double afterSeconds = 0);
        void close() { m_closing = true; }
        void drop() { m_dropped = true; }

        std::string in;
        /// Bytes that leave in one piece, 0 for all that wait.
        size_t pieceSize = 0;
        /// What is late holds up what comes after it.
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
    /// More bytes stand in `in`; takes away what it has understood.
    virtual void received(Connection& connection) = 0;
    /// Each step, after what has come in and before anything leaves.
    virtual void work() {}
    /// The thread looks at its connections again at once.
    void wake();

    /// Held while connections are handled; everything that other threads may ask for takes it.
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
