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

/// The link to the game server: connects, keeps the connection alive, notices its loss, sends requests, and hands over
/// one reply a frame. Screens call the functions in `Classes/net/request/` instead of building messages.
class NetManager : public engine::Object {
public:
    static NetManager* getInstance();

    void StartConnect(const std::string& host, const std::string& port);
    /// Connects anew to the same server; without a server it only closes.
    void ReConnect();
    /// Closes, without dialog or reconnect. Requests without an answer end.
    void CloseConnect();
    /// Ends the connection as if it were lost.
    void dropConnection() { m_socket.Close(); }
    bool isConnected() const { return m_socket.getState() == Socket::State::Connected; }
    bool isConnecting() const { return m_socket.getState() == Socket::State::Connecting; }
    const Socket& getSocket() const { return m_socket; }

    /// The player whose log-in the next connection asks for. The token by which the server lets clients in is the
    /// setting "token".
    void setAccount(const std::string& userId) { m_account = userId; }
    /// A lost link comes back by itself, until one connect has succeeded. When none does for some seconds, the player is asked.
    void setAutoConnect(bool automatic) { m_autoConnect = automatic; }
    /// The game was away, and the link may have been closed meanwhile, which shows only in a moment: that loss is no question.
    void expectLoss();
    /// The server gave this log-in to another device: no reconnect is offered until the next `StartConnect`.
    void setIsReplaced(bool replaced) { m_replaced = replaced; }

    /// Sends the request under its id of the protocol, at once or never; returns its index.
    int SendMessage(int id, const google::protobuf::Message* request, bool = false);
    /// Call it just before `SendMessage`. Not granted is a request that was dropped, refused, or left unanswered when the link
    /// ended. One whose message has no answer is granted when the server has read it.
    void setOutcome(const Outcome& outcome);
    /// The same for those who care for success only: the callback gets what the reply's handler hands over.
    void setCallbackFunc(engine::Callback* callback);
    /// For reply handlers: the request has succeeded. Has no effect if the message being handled does not answer this request.
    void executeCallbackFunc(int index, engine::Object* result);
    /// For reply handlers: it was refused, and this is what the refusal tells. Has no effect in the same case.
    void refuse(int index, engine::Object* reason);
    /// Whether the message being handled has the index of this request without being its answer.
    bool isForeign(int index) const { return index == m_foreignIndex; }
    /// This message has been handled. When it answers a request whose handler has said neither, the request ends now.
    void endAnswered(int id, int index, bool isGranted);

    using Handler = void (*)(int id, int index, unsigned length, const std::string& payload);
    /// A later handler of the same id takes the place of the earlier.
    void RegisterHandle(int id, Handler handler) { m_handlers[id] = handler; }
    /// One reply from the socket. Without a handler for its id it is dropped.
    void HandMessage(int id, int index, unsigned length, const std::string& payload);

    /// Once a frame while a connection is wanted.
    void update(float seconds) override;

    void onReconnectBtnClick(engine::Object*) { ReConnect(); }

private:
    /// The index of messages that no request has caused.
    static constexpr int noRequest = -1;

    struct CallBackStruct {
        Outcome outcome;
        /// The message that ends the request; 0 when it has no answer.
        int answerId = 0;
        /// The operation that the answer repeats; 0 if it need not name one.
        int operation = 0;
        float secondsWaited = 0;
    };

    void connect();
    void beginAttempts();
    void keepAlive();
    void offerReconnect(float seconds);
    /// After a while nothing waits for an answer any longer. One that comes late still ends its request.
    void limitWaiting(float seconds);
    bool isAnswer(int id, int index, const std::string& payload) const;
    /// Who waits for this request, now no longer kept here.
    Outcome take(int index);
    /// For what has no answer of its own.
    void grantUnansweredBefore(int index);
    /// Ends all requests sent so far.
    void endCallbacks();

    std::string m_host, m_port, m_account;
    Socket m_socket;
    /// Until then.
    double m_lossExpected = 0;
    bool m_wasConnected = false;
    bool m_autoConnect = false;
    bool m_replaced = false;
    /// Automatic attempts since the last success, the seconds until the next, and those since the first.
    int m_attempts = 0;
    float m_pause = 0, m_unasked = 0;
    long long m_heartbeatTime = 0;
    int m_nextIndex = 0;
    /// The index of the message being handled, unless the message answers the request with that index.
    int m_foreignIndex = noRequest;
    std::map<int, Handler> m_handlers;
    /// By the index of their request.
    std::map<int, CallBackStruct> m_callbacks;
};

}
