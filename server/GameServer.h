#pragma once

#include <google/protobuf/message.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "server/TcpServer.h"
#include "server/state/RealmFile.h"

namespace engine {
class Dictionary;
}

namespace server {

class Session;

/// The local game server. It answers clients from the state of its players, and simulates faults for tests. All functions may be
/// called while the server runs on its own thread.
class GameServer : public TcpServer {
public:
    using Message = google::protobuf::Message;

    explicit GameServer(std::string token) : m_token(std::move(token)) {}

    /// Loads the realm from this file. False if the file held none. From now on, the realm is saved there after each request.
    bool keepIn(RealmFile file);
    /// Whether the realm has a file.
    bool isKept() const { return m_file.has_value(); }
    /// Writes the realm to its file now, if it has one.
    void save();
    void changeRealm(const std::function<void(Realm&)>& change);

    /// Adds a player, or replaces the one with the same user id.
    void addPlayer(PlayerState player);
    bool hasPlayer(const std::string& uid) const;
    /// Returns a copy of the player's present state.
    PlayerState player(const std::string& uid) const;
    void changePlayer(const std::string& uid, const std::function<void(PlayerState&)>& change);

    /// Pushes the message to every client that has loaded its initial state.
    void push(const Message& message);
    /// Like `push`, for a named push with its "params" as JSON.
    void pushNamed(const std::string& name, const std::string& json);

    /// Answers a named command of the client that connected last; null if the command has no answer. Only for the game's main
    /// thread.
    engine::Dictionary* answerCommand(const std::string& name, engine::Dictionary* params);
    /// Passes a named push to the game, because the binary protocol has no frame for it. Called on any thread.
    using Carrier = std::function<void(const std::string& name, const std::string& json)>;
    void setCarrier(Carrier carrier);

    // Simulated faults. Each one affects only the next request with this name, such as "DceBaseModify". If `operation` is not 0, the
    // request must also have this operation code.
    /// The request is answered with this result code, after this many seconds, and not carried out. The only fault that also affects
    /// named commands, but at once.
    void refuseNext(const std::string& request, int code, int operation = 0, double seconds = 0);
    void answerLate(const std::string& request, double seconds, int operation = 0);
    /// The answer's payload cannot be read as a message.
    void breakNext(const std::string& request, int operation = 0);
    /// The answer comes without this field.
    void leaveOutNext(const std::string& request, const std::string& field, int operation = 0);
    /// The connection closes before the server handles the request, so it is not carried out.
    void closeInsteadOfHearing(const std::string& request, int operation = 0);
    /// The request is carried out, but the connection closes instead of answering.
    void closeInsteadOfAnswering(const std::string& request, int operation = 0);

    /// Cancels all simulated faults that are still pending.
    void behave();

    void closeConnections();
    /// From now on, sends at most this many bytes at once; 0 for no limit.
    void sendInPieces(size_t bytes);
    /// From now on, a delayed answer also delays all that follow it, as on a slow connection.
    void keepOrder();
    /// From now on, holds frames back until there are `count`, and sends them together.
    void joinFrames(int count);

    int connectionCount() const;
    /// Returns how many requests with this name have arrived since the start. An operation code other than 0 counts only the requests with
    /// that code.
    int requestCount(const std::string& request, int operation = 0) const;
    /// Returns the counts of all requests, by name and operation code. Code 0 counts all requests with this name.
    std::map<std::pair<std::string, int>, int> requestCounts() const;

private:
    friend class Session;
    struct SimulatedFault {
        std::string request;
        int operation;
        int refusal = 0;
        double late = 0;
        bool broken = false, closes = false, isLost = false;
        std::string leftOut = {};
    };

    std::unique_ptr<Connection> accept() override;
    void received(Connection& connection) override;
    void work() override;
    SimulatedFault takeFault(const std::string& request, int operation);
    void addFault(SimulatedFault fault);

    std::string m_token;
    Realm m_realm;
    std::optional<RealmFile> m_file;
    bool m_isChanged = false;
    std::int64_t m_lastTick = 0;
    Carrier m_carrier;
    std::vector<SimulatedFault> m_faults;
    std::map<std::pair<std::string, int>, int> m_counts;
    size_t m_pieceSize = 0;
    bool m_isInOrder = false;
    int m_joined = 1;
};

}
