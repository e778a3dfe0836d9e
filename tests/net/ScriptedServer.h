#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <google/protobuf/message_lite.h>
#include <gtest/gtest.h>

#include <atomic>
#include <cstdint>
#include <string>

/// A server on a plain socket, whose bytes the test controls.
class ScriptedServer {
public:
    struct Request {
        int id = 0;
        int index = 0;
        std::string payload;
    };

    ScriptedServer() { listen(0); }
    ~ScriptedServer() {
        hangUp();
        stopListening();
    }

    const std::string& port() const { return m_port; }
    void stopListening() {
        if (m_listener >= 0) ::close(m_listener);
        m_listener = -1;
    }
    void listenAgain() { listen(std::stoi(m_port)); }

    /// Accepts a client, which replaces the previous one. False if none connects within this time.
    bool accept(int milliseconds = 5000) {
        pollfd wait{m_listener, POLLIN, 0};
        if (::poll(&wait, 1, milliseconds) <= 0) return false;
        hangUp();
        sockaddr_in address{};
        socklen_t size = sizeof address;
        m_client = ::accept(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
        m_clientPort = ntohs(address.sin_port);
        return m_client >= 0;
    }
    std::string readLine() {
        const std::string size = read(2);
        return size.size() < 2 ? "" : read(static_cast<int>(number(size, 0, 2)));
    }
    /// Returns the next request; its id is 0 if none arrives within this time.
    Request readRequest(int milliseconds = 5000) {
        const std::string header = read(8, milliseconds);
        if (header.size() < 8) return {};
        return {static_cast<int>(number(header, 2, 2)), static_cast<int>(number(header, 4, 4)),
                read(static_cast<int>(number(header, 0, 2)) - 6)};
    }
    /// Returns everything that the client sends until it is silent for this long.
    std::string readAll(int milliseconds) { return read(1 << 20, milliseconds); }
    /// Whether the client closes the connection; false if it is silent for this long instead. Discards all bytes that it sends before.
    bool isLeft(int milliseconds = 5000) {
        while (!read(1, milliseconds).empty()) {
        }
        return m_ended;
    }

    static std::string frame(int id, int index, const std::string& payload) {
        return big(payload.size() + 6, 4) + big(static_cast<std::uint64_t>(id), 2) + big(static_cast<std::uint32_t>(index), 4) + payload;
    }
    static std::string frame(int id, int index, const google::protobuf::MessageLite& message) {
        return frame(id, index, message.SerializeAsString());
    }
    void write(const std::string& bytes) {
        for (std::size_t sent = 0; sent < bytes.size();) {
            const ssize_t count = ::send(m_client, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) return;
            sent += static_cast<std::size_t>(count);
            m_written += count;
        }
    }
    void hangUp() {
        if (m_client >= 0) ::close(m_client);
        m_client = -1;
        m_written = 0;
        m_ended = false;
    }
    bool isConnected() const { return m_client >= 0; }
    /// The port of the client that was accepted last.
    int clientPort() const { return m_clientPort; }
    /// The number of bytes sent to the present client.
    long long writtenBytes() const { return m_written; }

private:
    void listen(int port) {
        m_listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        int yes = 1;
        ::setsockopt(m_listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        socklen_t size = sizeof address;
        auto* plain = reinterpret_cast<sockaddr*>(&address);
        if (::bind(m_listener, plain, size) != 0 || ::listen(m_listener, 8) != 0) ADD_FAILURE() << "cannot listen";
        ::getsockname(m_listener, plain, &size);
        m_port = std::to_string(ntohs(address.sin_port));
    }
    std::string read(int count, int milliseconds = 5000) {
        std::string bytes;
        char byte;
        pollfd wait{m_client, POLLIN, 0};
        while (static_cast<int>(bytes.size()) < count && ::poll(&wait, 1, milliseconds) > 0) {
            if (::recv(m_client, &byte, 1, 0) <= 0) {
                m_ended = true;
                break;
            }
            bytes += byte;
        }
        return bytes;
    }
    static std::string big(std::uint64_t value, int size) {
        std::string bytes;
        for (int shift = (size - 1) * 8; shift >= 0; shift -= 8) bytes += static_cast<char>(value >> shift);
        return bytes;
    }
    static std::uint32_t number(const std::string& bytes, int at, int size) {
        std::uint32_t value = 0;
        for (int i = 0; i < size; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes[static_cast<std::size_t>(at + i)]);
        return value;
    }

    int m_listener = -1;
    int m_client = -1, m_clientPort = 0;
    std::atomic<long long> m_written{0};
    bool m_ended = false;
    std::string m_port;
};
