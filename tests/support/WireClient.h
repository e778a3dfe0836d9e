#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <optional>
#include <string>

/// Game client that consists of a plain socket. It speaks the wire protocol of the server without any code of the game.
class WireClient {
public:
    struct Frame {
        int id = 0;
        std::int32_t index = 0;
        std::string payload;
    };

    WireClient() = default;
    ~WireClient() { close(); }
    WireClient(const WireClient&) = delete;
    WireClient& operator=(const WireClient&) = delete;

    bool connect(int port);
    void close();
    bool sendBytes(const std::string& bytes);
    bool sendLogin(const std::string& uid, const std::string& token);
    /// Sends a request and returns its index, which the reply repeats.
    std::int32_t send(int id, const google::protobuf::MessageLite& message);

    /// Returns the next frame; empty after the time has run out or the server has closed the connection.
    std::optional<Frame> receive(int milliseconds = 5000);
    /// Skips frames until one with this id arrives, and returns it; empty if none arrives in time.
    std::optional<Frame> receive(int id, int milliseconds);
    template <class T>
    std::optional<T> receiveAs(int id, int milliseconds = 5000) {
        auto frame = receive(id, milliseconds);
        T message;
        if (!frame || !message.ParseFromString(frame->payload)) return std::nullopt;
        return message;
    }
    /// Whether the server closes the connection within this time. Discards all frames before that.
    bool isClosed(int milliseconds = 5000);

private:
    std::int32_t sendPayload(int id, const std::string& payload);
    bool readMore(int milliseconds);

    int m_socket = -1;
    std::int32_t m_index = 0;
    bool m_ended = false;
    std::string m_in;
};
