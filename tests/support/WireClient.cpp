/*
 * Exchanges frames with a server over one TCP socket on the loopback address. Requests go out at
 * once, while incoming bytes collect in `m_in` until a whole frame can be cut from its front.
 * `readMore` does all the reading and alone sets `m_ended`, so a closed connection is noticed only
 * while something waits for input.
 */
#include "WireClient.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

namespace {
// Keeps only the lowest `bytes` bytes, so the value must fit: 300 in two bytes gives 01 2C.
std::string bigEndian(std::uint64_t value, int bytes) {
    std::string text;
    for (int i = bytes - 1; i >= 0; --i) text += char(value >> (8 * i));
    return text;
}

std::uint32_t number(const std::string& bytes, size_t at, int count) {
    std::uint32_t value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | std::uint8_t(bytes[at + i]);
    return value;
}

long long now() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}
}

bool WireClient::connect(int port) {
    close();
    m_socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return ::connect(m_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
}

// Also drops half-received bytes, which would otherwise run into the next connection's frames.
// `m_index` goes on counting.
void WireClient::close() {
    if (m_socket >= 0) ::close(m_socket);
    m_socket = -1;
    m_ended = false;
    m_in.clear();
}

bool WireClient::sendBytes(const std::string& bytes) {
    return ::send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) == ssize_t(bytes.size());
}

bool WireClient::sendLogin(const std::string& uid, const std::string& token) {
    const std::string text = "a," + uid + "," + token;
    return sendBytes(bigEndian(text.size(), 2) + text);
}

std::int32_t WireClient::send(int id, const google::protobuf::MessageLite& message) { return sendPayload(id, message.SerializeAsString()); }

std::int32_t WireClient::sendPayload(int id, const std::string& payload) {
    const std::int32_t index = m_index++;
    // The length counts id and index but not itself: a payload of 10 bytes announces 16 and sends
    // 18.
    sendBytes(bigEndian(payload.size() + 6, 2) + bigEndian(std::uint64_t(id), 2) + bigEndian(std::uint32_t(index), 4) + payload);
    return index;
}

std::optional<WireClient::Frame> WireClient::receive(int milliseconds) {
    const long long end = now() + milliseconds;
    // The header of a reply takes 10 bytes, and its length field is four bytes wide. A length of
    // 26 means 30 bytes in all, 20 of them payload.
    while (m_in.size() < 10 || m_in.size() < number(m_in, 0, 4) + 4ull) {
        // After the deadline the timeout must be 0, because `poll` waits forever on a negative
        // one.
        if (!readMore(int(std::max(0LL, end - now())))) return std::nullopt;
    }
    const size_t size = number(m_in, 0, 4) + 4ull;
    Frame frame{int(number(m_in, 4, 2)), std::int32_t(number(m_in, 6, 4)), m_in.substr(10, size - 10)};
    m_in.erase(0, size);
    return frame;
}

std::optional<WireClient::Frame> WireClient::receive(int id, int milliseconds) {
    const long long end = now() + milliseconds;
    while (auto frame = receive(int(std::max(0LL, end - now())))) {
        if (frame->id == id) return frame;
    }
    return std::nullopt;
}

bool WireClient::isClosed(int milliseconds) {
    const long long end = now() + milliseconds;
    while (!m_ended && now() < end) {
        readMore(int(end - now()));
        m_in.clear();
    }
    return m_ended;
}

bool WireClient::readMore(int milliseconds) {
    pollfd wait{m_socket, POLLIN, 0};
    if (m_ended || ::poll(&wait, 1, milliseconds) <= 0) return false;
    char bytes[65536];
    const ssize_t count = ::recv(m_socket, bytes, sizeof bytes, 0);
    // Zero means that the server has closed, a negative count that reading failed. Both count as
    // the end, unlike a timeout.
    if (count <= 0) {
        m_ended = true;
        return false;
    }
    m_in.append(bytes, size_t(count));
    return true;
}
