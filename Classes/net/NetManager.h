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

/// The connection to the game server: connects, keeps the connection alive, detects its loss, sends requests, and handles one reply per
/// frame. Screens call the functions in `Classes/net/request/` instead of building messages.
class NetManager : public engine::Object {
public:
    static NetManager* getInstance();

    void StartConnect(const std::string& host, const std::string& port);
    /// Closes the connection, and connects to the same server again if one is set.
    void ReConnect();
    /// Closes the connection, without a dialog or a reconnect. Pending requests fail.
    void CloseConnect();
    /// Closes the connection as if it had been lost.
    void dropConnection() { m_socket.Close(); }
    bool isConnected() const { return m_socket.getState() == Socket::State::Connected; }
    bool isConnecting() const { return m_socket.getState() == Socket::State::Connecting; }
    const Socket& getSocket() const { return m_socket; }

    /// Sets the player whom the next connection logs in. The access token for the log-in is the setting "token".
    void setAccount(const std::string& userId) { m_account = userId; }
    /// Sets whether a lost connection is restored without asking the player. Resets after the next successful connect. If none succeeds for
    /// some seconds, the player is asked.
    void setAutoConnect(bool automatic) { m_autoConnect = automatic; }
    /// Call this when the game returns from the background. The connection may have been closed meanwhile, which is detected with a short
    /// delay: a loss within this delay is repaired without asking the player.
    void expectLoss();
    /// Set this when another device has taken over the log-in: no reconnect is offered until the next `StartConnect`.
    void setIsReplaced(bool replaced) { m_replaced = replaced; }

    /// Sends a request and returns its index. `id` is the protocol's id of the message. A request that cannot be sent at once fails and is
    /// not kept for later.
    int SendMessage(int id, const google::protobuf::Message* request, bool = false);
    /// Sets the outcome of the next request; call this just before `SendMessage`. The request fails if it cannot be sent, is refused, or
    /// has no reply when the connection ends. A request without a reply message is granted once the server has read it.
    void setOutcome(const Outcome& outcome);
    /// Sets a callback for the success of the next request. The callback gets the result that the reply's handler passes on.
    void setCallbackFunc(engine::Callback* callback);
    /// Called by reply handlers: ends the request as granted. Has no effect if the message being handled does not answer this request.
    void executeCallbackFunc(int index, engine::Object* result);
    /// Called by reply handlers: ends the request as refused for this reason. Has no effect if the message being handled does not answer
    /// this request.
    void refuse(int index, engine::Object* reason);
    /// Returns true if the message being handled has this request's index but is not the request's reply. An example is a push that the
    /// request has caused.
    bool isForeign(int index) const { return index == m_foreignIndex; }
    /// Called after a message has been handled. If the message answers a request that its handler has not ended, this function ends it.
    void endAnswered(int id, int index, bool isGranted);

    using Handler = void (*)(int id, int index, unsigned length, const std::string& payload);
    /// Registers the handler of a message id. A later handler replaces the earlier one.
    void RegisterHandle(int id, Handler handler) { m_handlers[id] = handler; }
    /// Handles one message from the socket. A message without a handler is dropped.
    void HandMessage(int id, int index, unsigned length, const std::string& payload);

    /// Runs once per frame, except after `CloseConnect`.
    void update(float seconds) override;

    void onReconnectBtnClick(engine::Object*) { ReConnect(); }

private:
    /// The value that means "no request". Indices of requests begin at 0.
    static constexpr int noRequest = -1;

    struct CallBackStruct {
        Outcome outcome;
        /// The id of the reply message; 0 if there is none.
        int answerId = 0;
        /// The operation code that the reply repeats; 0 if there is none.
        int operation = 0;
        float secondsWaited = 0;
    };

    void connect();
    void beginAttempts();
    void keepAlive();
    void offerReconnect(float seconds);
    /// Releases everything blocked by requests that have had no reply for `WaitInterface::longestWait`. A late reply still ends its
    /// request. If one of the requests needs its reply, the connection is closed instead.
    void limitWaiting(float seconds);
    bool isAnswer(int id, int index, const std::string& payload) const;
    /// Removes and returns the outcome of this request.
    Outcome take(int index);
    /// Grants all requests before `index` that have no reply message.
    void grantUnansweredBefore(int index);
    /// Ends all requests sent so far as failed.
    void endCallbacks();

    std::string m_host, m_port, m_account;
    Socket m_socket;
    /// Device time in seconds. A connection that is lost before this time is restored without asking the player.
    double m_lossExpected = 0;
    bool m_wasConnected = false;
    bool m_autoConnect = false;
    bool m_replaced = false;
    /// The number of automatic reconnects since the connection was lost, the seconds until the next one, and the seconds since the loss.
    int m_attempts = 0;
    float m_pause = 0, m_unasked = 0;
    long long m_heartbeatTime = 0;
    int m_nextIndex = 0;
    /// The index of the message being handled if this message is not the reply to the request with that index; otherwise `noRequest`.
    int m_foreignIndex = noRequest;
    std::map<int, Handler> m_handlers;
    /// Pending requests, by index.
    std::map<int, CallBackStruct> m_callbacks;
};

}
