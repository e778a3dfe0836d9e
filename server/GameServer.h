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

/// The game server: answers a client as the game expects it, out of the state of its players, and misbehaves when a test
/// asks for it. All of it may be called while the server runs on its own thread.
class GameServer : public TcpServer {
public:
    using Message = google::protobuf::Message;

    explicit GameServer(std::string token) : m_token(std::move(token)) {}

    /// From now on the realm is written to this file after changes. True when it held one to go on with.
    bool keepIn(const std::string& path);
    /// Writes the realm now, if it is kept.
    void save();
    void changeRealm(const std::function<void(Realm&)>& change);

    /// The players that may log in, by user id.
    void addPlayer(PlayerState player);
    bool hasPlayer(const std::string& uid) const;
    /// A copy of the present state.
    PlayerState player(const std::string& uid) const;
    void changePlayer(const std::string& uid, const std::function<void(PlayerState&)>& change);

    /// Sends it unasked to every client that has received its initial state.
    void push(const Message& message);
    /// The same for a named push, with its "params" as JSON.
    void pushNamed(const std::string& name, const std::string& json);

    /// Answers a named command for the latest client; null when nobody does. For the game's main thread.
    engine::Dictionary* answerCommand(const std::string& name, engine::Dictionary* params);
    /// Named pushes have no frame: this takes them to the game, from any thread.
    using Carrier = std::function<void(const std::string& name, const std::string& json)>;
    void setCarrier(Carrier carrier);

    // What goes wrong next, each with the next request of this name ("DceBaseModify"), and if given of this operation code.
    /// Answered with this result code; nothing is carried out. Serves named commands too.
    void refuseNext(const std::string& request, int code, int operation = 0);
    void answerLate(const std::string& request, double seconds, int operation = 0);
    /// The answer's payload cannot be read as a message.
    void breakNext(const std::string& request, int operation = 0);
    /// The answer comes without this field.
    void leaveOutNext(const std::string& request, const std::string& field, int operation = 0);
    /// Not carried out: the connection ends before the request is there.
    void closeInsteadOfHearing(const std::string& request, int operation = 0);
    /// Carried out, but the connection ends in place of the answer.
    void closeInsteadOfAnswering(const std::string& request, int operation = 0);

    /// None of these goes wrong any more.
    void behave();

    void closeConnections();
    /// From now on at most so many bytes leave at once; 0 for no limit.
    void sendInPieces(size_t bytes);
    /// From now on a late answer holds up all that follows it, as on a slow link.
    void keepOrder();
    /// From now on frames leave only when so many of them wait.
    void joinFrames(int count);

    int connectionCount() const;
    /// How many requests of this name have come in since the start.
    int requestCount(const std::string& request, int operation = 0) const;
    /// The same for all that have come in, by name and operation code, which is 0 for all operations together.
    std::map<std::pair<std::string, int>, int> requestCounts() const;

private:
    friend class Session;
    struct Trouble {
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
    Trouble takeTrouble(const std::string& request, int operation);
    void addTrouble(Trouble trouble);

    std::string m_token;
    Realm m_realm;
    std::optional<RealmFile> m_file;
    bool m_isChanged = false;
    std::int64_t m_lastTick = 0;
    Carrier m_carrier;
    std::vector<Trouble> m_troubles;
    std::map<std::pair<std::string, int>, int> m_counts;
    size_t m_pieceSize = 0;
    bool m_isInOrder = false;
    int m_joined = 1;
};

}
