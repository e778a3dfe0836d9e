#include "Classes/net/Socket.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <mutex>
#include <system_error>
#include <thread>

#include "Classes/engine.h"
#include "Classes/net/Buffer.h"
#include "Classes/net/Frames.h"
#include "Classes/net/NetManager.h"
#include "engine/run/Errands.h"

namespace game {

namespace {
/// The maximum time in milliseconds until the server accepts a connection, and until it confirms sent data.
constexpr int patienceMilliseconds = 20000;

void setOption(int socket, int level, int option, int value) { setsockopt(socket, level, option, &value, sizeof value); }

/// Makes the operating system test whether the server can still be reached, even while no data is sent.
void noticeSilence(int socket) {
    setOption(socket, SOL_SOCKET, SO_KEEPALIVE, 1);
    setOption(socket, IPPROTO_TCP, TCP_KEEPIDLE, 10);
    setOption(socket, IPPROTO_TCP, TCP_KEEPINTVL, 5);
    setOption(socket, IPPROTO_TCP, TCP_KEEPCNT, 3);
    setOption(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, patienceMilliseconds);
}

bool isTemporary(int error) { return error == EAGAIN || error == EWOULDBLOCK || error == EINTR; }
}

/// One connection to the server, from the attempt to connect to its end. Its thread and the `Socket` both own this object, so neither has
/// to wait for the other. If the `Socket` gives up an attempt that later succeeds, the thread closes the connection.
struct Socket::Connection {
    const std::string host, port;
    std::atomic<State> state{State::Connecting};
    std::atomic<bool> givenUp{false};
    std::mutex mutex;  // protects the buffers, which both threads use
    Buffer input, output;
    long long sentBytes = 0, receivedBytes = 0;
    std::atomic<int> ownPort{0};
    int descriptor = -1;
    const int alarm = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);

    Connection(const std::string& h, const std::string& p, int readSize, int writeSize)
        : host(h), port(p), input(readSize), output(writeSize) {}
    ~Connection() {
        if (descriptor >= 0) close(descriptor);
        if (alarm >= 0) close(alarm);
    }

    void run() {
        if (open()) {
            ownPort = boundPort();
            state = State::Connected;
            do errands::tellNews();
            while (!givenUp && moveBytes());
        }
        state = State::Closed;
        ownPort = 0;
        if (descriptor >= 0) close(descriptor);
        descriptor = -1;
        errands::tellNews();
    }

    /// Wakes the connection's thread because there is data to send, because there is room for more replies, or because the connection is to
    /// be closed.
    void wake() const { eventfd_write(alarm, 1); }

private:
    int boundPort() const {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size);
        return ntohs(address.sin_port);
    }

    bool open() {
        addrinfo hints{};
        hints.ai_family = AF_INET;
        hints.ai_socktype = SOCK_STREAM;
        hints.ai_protocol = IPPROTO_TCP;
        addrinfo* found = nullptr;
        if (alarm < 0 || getaddrinfo(host.c_str(), port.c_str(), &hints, &found) != 0) return false;
        descriptor = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_TCP);
        if (descriptor >= 0) {
            setOption(descriptor, IPPROTO_TCP, TCP_NODELAY, 1);
            noticeSilence(descriptor);
        }
        const bool started = descriptor >= 0 && (connect(descriptor, found->ai_addr, found->ai_addrlen) == 0 || errno == EINPROGRESS);
        freeaddrinfo(found);
        return started && waitFor(POLLOUT, patienceMilliseconds) && !givenUp && !failed();
    }

    bool failed() const {
        int error = 0;
        socklen_t size = sizeof error;
        return getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &size) != 0 || error != 0;
    }

    /// Waits until one of these events occurs on the connection, until `wake` is called, or until the time is over. Returns the events that
    /// have occurred, or 0 if there are none. If `events` is 0, only `wake` or the end of the time ends the wait.
    short waitFor(short events, int milliseconds) const {
        pollfd both[] = {{events ? descriptor : -1, events, 0}, {alarm, POLLIN, 0}};
        if (poll(both, 2, milliseconds) <= 0) return 0;
        eventfd_t rings;
        if (both[1].revents) eventfd_read(alarm, &rings);
        return both[0].revents;
    }

    /// Waits until data can be sent or received, and does so once. Returns false if the connection has ended. While the buffer for replies
    /// is full, nothing is received.
    bool moveBytes() {
        short wanted = 0;
        int room = 0;
        {
            std::lock_guard<std::mutex> lock(mutex);
            room = input.room();
            if (room) wanted |= POLLIN;
            if (output.length()) wanted |= POLLOUT;
        }
        const short came = waitFor(wanted, -1);
        if (came & ~POLLIN) write();
        return !room || !(came & ~POLLOUT) || read(room);
    }

    bool read(int room) {
        char bytes[16384];
        const ssize_t count = recv(descriptor, bytes, std::min<std::size_t>(room, sizeof bytes), 0);
        if (count < 0) return isTemporary(errno);
        std::lock_guard<std::mutex> lock(mutex);
        receivedBytes += count;
        return count > 0 && input.Write(bytes, static_cast<int>(count));
    }

    void write() {
        std::lock_guard<std::mutex> lock(mutex);
        if (!output.length()) return;
        const ssize_t count = send(descriptor, output.data(), output.length(), MSG_NOSIGNAL);
        sentBytes += std::max<ssize_t>(count, 0);
        if (count >= 0) output.Remove(static_cast<int>(count));
        // The server no longer accepts data, so discard what was to be sent. Go on receiving: the server's last replies may still arrive,
        // and only receiving shows when the connection ends.
        else if (!isTemporary(errno))
            output.Remove(output.length());
    }
};

Socket::Socket() = default;

Socket::~Socket() { Close(); }

void Socket::Init(int readSize, int writeSize) {
    m_readSize = readSize;
    m_writeSize = writeSize;
}

void Socket::Connect(const std::string& host, const std::string& port) {
    Close();
    auto connection = std::make_shared<Connection>(host, port, m_readSize, m_writeSize);
    try {
        std::thread([connection] { connection->run(); }).detach();
        m_connection = connection;
        ++m_begun;
    } catch (const std::system_error& error) {
        log::warning("No thread for the connection: %s", error.what());
    }
}

void Socket::Close() {
    if (!m_connection) return;
    m_connection->givenUp = true;
    m_connection->wake();
    m_connection.reset();
}

Socket::State Socket::getState() const {
    if (!m_connection) return State::Closed;
    const State state = m_connection->state;
    if (state != State::Closed) return state;
    std::lock_guard<std::mutex> lock(m_connection->mutex);
    return frames::hasReply(m_connection->input) ? State::Connected : State::Closed;
}

Socket::Progress Socket::getProgress() const {
    Progress progress;
    progress.number = m_begun;
    if (!m_connection) return progress;
    std::lock_guard<std::mutex> lock(m_connection->mutex);
    progress.isConnecting = m_connection->state == State::Connecting;
    progress.port = m_connection->ownPort;
    progress.queuedBytes = m_connection->sentBytes + m_connection->output.length();
    progress.receivedBytes = m_connection->receivedBytes;
    progress.hasPartOfReply = m_connection->input.length() > 0 && !frames::hasReply(m_connection->input);
    progress.isFull = m_connection->input.room() == 0;
    return progress;
}

void Socket::SendMessage(const std::string& line) {
    if (!m_connection) return;
    std::unique_lock<std::mutex> lock(m_connection->mutex);
    const bool fits = frames::writeLine(m_connection->output, line);
    lock.unlock();
    if (!fits) return Close();
    // Wake the thread only if the connection is established. While the thread is still connecting, waking it would abort the attempt. It
    // sends the line anyway once it has connected.
    if (m_connection->state == State::Connected) m_connection->wake();
}

bool Socket::SendMessage(int id, int index, const std::string& payload) {
    if (!m_connection || m_connection->state != State::Connected) return false;
    bool idle = false;
    {
        std::lock_guard<std::mutex> lock(m_connection->mutex);
        idle = m_connection->output.length() == 0;
        if (!frames::writeRequest(m_connection->output, id, index, payload)) return false;
    }
    if (idle) m_connection->wake();
    return true;
}

void Socket::dispatchMessage() {
    if (!m_connection) return;
    frames::Reply reply;
    frames::Cut cut;
    bool wasFull = false;
    {
        std::lock_guard<std::mutex> lock(m_connection->mutex);
        wasFull = m_connection->input.room() == 0;
        cut = frames::takeReply(m_connection->input, reply);
    }
    if (cut == frames::Cut::Broken) {
        log::warning("The server sent a frame of impossible length %u", reply.length);
        Close();
    }
    if (cut != frames::Cut::Taken) return;
    if (wasFull) m_connection->wake();
    NetManager::getInstance()->HandMessage(reply.id, reply.index, reply.length, reply.payload);
}

}
