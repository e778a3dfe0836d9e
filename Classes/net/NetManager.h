#pragma once

#include <map>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/net/Outcome.h"
#include "Classes/net/Socket.h"

namespace engine {
class Callback;
}
namespace google::protobuf {
class Message;
}

namespace game {

/// Manages the connection to the game server. Connects, sends requests, handles one reply per frame, and detects when the connection is
/// lost. Screens do not use this class to send requests: they call the functions in `Classes/net/request/`.
class NetManager : public engine::Object {
public:
    static NetManager* getInstance();

    void StartConnect(const std::string& host, const std::string& port);
    /// Closes the connection and connects to the same server again. Only closes it if no server has been set.
    void ReConnect();
    /// Closes the connection for good: no dialog appears, and the game does not reconnect. All open requests fail.
    void CloseConnect();
    /// Closes the connection. The game then behaves as if the connection had been lost.
    void dropConnection() { m_socket.Close(); }
    bool isConnected() const { return m_socket.getState() == Socket::State::Connected; }
    bool isConnecting() const { return m_socket.getState() == Socket::State::Connecting; }
    const Socket& getSocket() const { return m_socket; }

    /// Sets the id of the player whom the next connection logs in. The log-in also uses the access token from the setting "token".
    void setAccount(const std::string& userId) { m_account = userId; }
    /// Sets whether the game reconnects without asking the player when the connection is lost. If this fails for some seconds, the player
    /// is asked. Each successful connection resets this to false.
    void setAutoConnect(bool automatic) { m_autoConnect = automatic; }
    /// Call this when the game returns from the background. The connection may have been lost meanwhile, which the game notices only after
    /// a short time. If it notices a loss within this time, it reconnects without asking the player.
    void expectLoss();
    /// Set this to true if the game must not reconnect, for example because the player has logged in on another device. The next
    /// `StartConnect` resets it.
    void setIsReplaced(bool replaced) { m_replaced = replaced; }

    /// Sends a request and returns its index. `id` is the protocol's id for this kind of message. If the request cannot be sent at once, it
    /// fails.
    int SendMessage(int id, const google::protobuf::Message* request, bool = false);
    /// Sets the handlers for the end of the next request. Call this just before `SendMessage`. The request fails if it cannot be sent, if
    /// the server refuses it, or if the connection ends before the reply. A request without a reply message succeeds once the server is
    /// known to have received it.
    void setOutcome(const Outcome& outcome);
    /// Sets a callback for the next request. Unused in the game, which calls `setOutcome`.
    void setCallbackFunc(engine::Callback* callback);
    /// Ends the request with this index as granted. Reply handlers call this function. It does nothing if `isForeign(index)`.
    void executeCallbackFunc(int index, engine::Object* result);
    /// Ends the request with this index as refused. Reply handlers call this function. It does nothing if `isForeign(index)`.
    void refuse(int index, engine::Object* reason);
    /// Returns true if the current message contains this index, but does not answer a request that has an `Outcome`. An example is a push
    /// that a request has caused.
    bool isForeign(int index) const { return index == m_foreignIndex; }
    /// Called after the handler of each message. If the message is a reply and its handler has not ended the request, this function ends
    /// it.
    void endAnswered(int id, int index, bool isGranted);

    using Handler = void (*)(int id, int index, unsigned length, const std::string& payload);
    /// Registers the handler for messages with this id. It replaces an earlier handler for the same id.
    void RegisterHandle(int id, Handler handler) { m_handlers[id] = handler; }
    /// Passes a message from the server to its handler.
    void HandMessage(int id, int index, unsigned length, const std::string& payload);

    /// Runs in every frame after `StartConnect` or `ReConnect`, until `CloseConnect`.
    void update(float seconds) override;

    void onReconnectBtnClick(engine::Object*) { ReConnect(); }

private:
    /// Used in place of a request's index if there is no request. Real indices begin at 0.
    static constexpr int noRequest = -1;

    struct CallBackStruct {
        Outcome outcome;
        /// The id of the message that answers this request, or 0 if the request gets no reply.
        int answerId = 0;
        /// The operation code of the request, see `messageIds::operationIn`.
        int operation = 0;
        float secondsWaited = 0;
    };

    void connect();
    void beginAttempts();
    void keepAlive();
    void offerReconnect(float seconds);
    /// Releases the buttons and screens that are blocked by a request without a reply for `WaitInterface::longestWait`. A later reply is
    /// still handled. If the request must not be repeated without knowing its result, closes the connection instead.
    void limitWaiting(float seconds);
    /// Whether part of a reply has arrived, and more of it keeps coming.
    bool isReplyArriving(float seconds);
    bool isAnswer(int id, int index, const std::string& payload) const;
    /// Removes the request with this index from the open requests, and returns its handlers.
    Outcome take(int index);
    /// Ends requests as granted: all those before `index` that get no reply message.
    void grantUnansweredBefore(int index);
    /// Ends all open requests as failed.
    void endCallbacks();

    std::string m_host, m_port, m_account;
    Socket m_socket;
    /// If the connection is lost within this many seconds of running frames, the game reconnects without asking the player. Not positive if
    /// no loss is expected.
    float m_lossExpected = 0;
    bool m_wasConnected = false;
    bool m_autoConnect = false;
    bool m_replaced = false;
    /// After a loss of the connection: `m_attempts` is the number of automatic reconnects so far, `m_pause` the seconds until the next one,
    /// and `m_unasked` the seconds since the loss.
    int m_attempts = 0;
    float m_pause = 0, m_unasked = 0;
    long long m_heartbeatTime = 0;
    /// The number of bytes received on the present connection, and the seconds since it last changed.
    long long m_receivedBytes = 0;
    float m_silence = 0;
    int m_nextIndex = 0;
    /// The index in the current message if that answers no request in `m_callbacks`, otherwise `noRequest`.
    int m_foreignIndex = noRequest;
    std::map<int, Handler> m_handlers;
    /// The open requests that have an `Outcome`, by their index.
    std::map<int, CallBackStruct> m_callbacks;
};

}
