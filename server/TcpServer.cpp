/*
 * Runs all connections of a server in one poll loop. Each `step` sends what is due, waits, reads,
 * lets the derived class handle the input and do its work, sends again, removes finished
 * connections and finally accepts new ones. `send` only queues data; `write` moves it to `m_out`
 * when it is due and passes it to the socket. `m_mutex` guards all this but is free during the
 * wait, so other threads can get in between.
 */
#include "TcpServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

#include "engine/run/Clock.h"

namespace server {

namespace {
/// The server thread calls `work` at least this often, in milliseconds. What is due there depends on the game's clock, which a test may
/// advance at any time.
constexpr int longestWait = 20;
// Input that stays unhandled beyond this many bytes (1,048,576) ends the connection.
constexpr size_t largestInput = 1 << 20;
constexpr size_t mostConnections = 64;
}

// Non-blocking, so that reading it never holds up the loop.
TcpServer::TcpServer() : m_wakeUp(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {}

// The derived part is already destroyed here, and the thread calls its virtual functions. A
// derived class must therefore call `stop` in its own destructor if the thread may be running.
TcpServer::~TcpServer() {
    stop();
    ::close(m_wakeUp);
}

bool TcpServer::listen(int port) {
    m_listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1;
    // Allows listening again on a port whose earlier connections are still winding down in the
    // system.
    setsockopt(m_listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* place = reinterpret_cast<sockaddr*>(&address);
    // `getsockname` finds out which port the system chose if 0 was requested.
    if (::bind(m_listener, place, size) != 0 || ::listen(m_listener, 16) != 0 || getsockname(m_listener, place, &size) != 0) {
        ::close(m_listener);
        // `stop` closes only a listener that is not negative, and `poll` ignores a negative one.
        m_listener = -1;
        return false;
    }
    m_port = ntohs(address.sin_port);
    return true;
}

void TcpServer::startThread() {
    m_stopping = false;
    m_thread = std::thread([this] {
        while (!m_stopping) step(longestWait);
    });
}

// Waits for the thread before taking the mutex: the thread needs it to finish its step, so the
// other order could deadlock.
void TcpServer::stop() {
    m_stopping = true;
    wake();
    if (m_thread.joinable()) m_thread.join();
    std::lock_guard lock(m_mutex);
    m_connections.clear();
    if (m_listener >= 0) ::close(m_listener);
    m_listener = -1;
}

void TcpServer::step(int waitMilliseconds) {
    // The first two entries are fixed, so connection i is at i + 2.
    std::vector<pollfd> waits{{m_wakeUp, POLLIN, 0}, {m_listener, POLLIN, 0}};
    {
        std::lock_guard lock(m_mutex);
        for (auto& connection : m_connections) {
            connection->write();
            const bool more = !connection->m_out.empty();
            // While an answer is delayed, check often whether it is due: that depends on the game's clock, which a test may advance at any
            // time.
            if (more || !connection->m_late.empty() || connection->isDone()) waitMilliseconds = std::min(waitMilliseconds, 2);
            waits.push_back({connection->m_socket, POLLIN, 0});
        }
    }
    // An interrupted wait ends the step early; the next one starts afresh.
    if (::poll(waits.data(), waits.size(), waitMilliseconds) < 0) return;

    std::lock_guard lock(m_mutex);
    std::uint64_t count;
    // Reading resets the event's counter. Otherwise `poll` would return at once from then on.
    if (waits[0].revents && ::read(m_wakeUp, &count, sizeof count) < 0 && errno != EAGAIN) return;
    // While the thread runs, only this function adds or removes connections, so they are still in the same order as in `waits`.
    for (size_t i = 0; i + 2 < waits.size(); ++i) {
        Connection& connection = *m_connections[i];
        if (!waits[i + 2].revents || connection.isDone()) continue;
        const bool open = connection.read();
        // Data that came just before the client closed its side is still handled before the
        // connection is dropped.
        if (!connection.m_closing && !connection.in.empty()) received(connection);
        if (!open) connection.drop();
    }
    work();
    for (auto& connection : m_connections) connection->write();
    m_connections.erase(std::remove_if(m_connections.begin(), m_connections.end(), [](auto& each) { return each->isDone(); }),
                        m_connections.end());
    if (waits[1].revents) acceptWaiting();
}

void TcpServer::acceptWaiting() {
    int socket;
    sockaddr_in client{};
    socklen_t size = sizeof client;
    while ((socket = ::accept4(m_listener, reinterpret_cast<sockaddr*>(&client), &size, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0) {
        // Surplus clients are accepted and closed at once. Left waiting, they would keep the
        // listener readable and `poll` would never wait.
        if (m_connections.size() >= mostConnections) {
            ::close(socket);
            continue;
        }
        const int yes = 1;
        // Sends small frames immediately instead of collecting them.
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        // This is the derived class's `accept`, which chooses the type of connection, not the
        // system call.
        auto connection = accept();
        connection->m_socket = socket;
        connection->m_port = ntohs(client.sin_port);
        m_connections.push_back(std::move(connection));
    }
}

TcpServer::Progress TcpServer::progressWith(int port) const {
    std::lock_guard lock(m_mutex);
    for (const auto& each : m_connections)
        if (each->m_port == port) return {true, each->m_handledBytes, each->m_answeredBytes};
    return {};
}

void TcpServer::wake() {
    const std::uint64_t one = 1;
    // A failure can be ignored: if the counter is full, a wake-up is already pending.
    if (::write(m_wakeUp, &one, sizeof one) < 0) return;
}

TcpServer::Connection::~Connection() {
    if (m_socket >= 0) ::close(m_socket);
}

void TcpServer::Connection::send(std::string bytes, double afterSeconds) {
    std::int64_t due = engine::clock::milliseconds() + std::int64_t(afterSeconds * 1000);
    // If the last entry is due at 1500 and it is now 1200, undelayed data also gets 1500 and keeps
    // its place.
    if (isInOrder && !m_late.empty()) due = std::max(due, m_late.back().due);
    // Queue undelayed data, too. `write` sends each entry as soon as it is due, so a delayed answer does not hold up later ones.
    m_late.push_back({due, std::move(bytes)});
}

// Reads until nothing is left. True means that the connection remains open; the client's closing,
// an error or too much input gives false.
bool TcpServer::Connection::read() {
    char bytes[65536];
    ssize_t count;
    while ((count = ::recv(m_socket, bytes, sizeof bytes, 0)) > 0) {
        in.append(bytes, size_t(count));
        m_handledBytes += count;
        if (in.size() > largestInput) return false;
    }
    return count < 0 && (errno == EAGAIN || errno == EINTR);
}

void TcpServer::Connection::write() {
    const std::int64_t now = engine::clock::milliseconds();
    // Entries are not sorted by time, so all are checked, not just the first.
    for (auto late = m_late.begin(); late != m_late.end();) {
        if (late->due > now) {
            ++late;
        } else {
            m_out += late->bytes;
            // Counted on leaving the delay queue, even if the socket takes the bytes later.
            m_answeredBytes += static_cast<long long>(late->bytes.size());
            late = m_late.erase(late);
        }
    }
    if (m_out.empty()) return;
    // With a `pieceSize` of 10, 25 bytes leave in three calls: 10, 10 and 5. `step` waits only
    // briefly while some remain.
    const size_t size = pieceSize ? std::min(pieceSize, m_out.size()) : m_out.size();
    // Without this flag, writing to a connection that the client has closed would raise SIGPIPE
    // and could end the process.
    const ssize_t count = ::send(m_socket, m_out.data(), size, MSG_NOSIGNAL);
    if (count > 0) m_out.erase(0, size_t(count));
    if (count < 0 && errno != EAGAIN && errno != EINTR) drop();
}

}
