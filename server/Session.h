#pragma once

#include "server/GameServer.h"

namespace server {

/// One client's connection to the game server, from the log-in line on. Its records last as long as it does.
class Session : public TcpServer::Connection, public Records {
public:
    explicit Session(GameServer& server) : m_server(server) {}

    PlayerState& player() { return *m_player; }
    int port() const { return m_server.port(); }
    Realm& realm() { return m_server.m_realm; }
    /// Sends it unasked, at once.
    void push(const google::protobuf::Message& message);
    /// Sends it unasked, behind the answer or tick that is being made; not if that is refused, or the client is not ready.
    void pushAfter(const google::protobuf::Message& message);
    /// The same for a named push, with its "params" as JSON; see `fillMarks`.
    void pushNamed(const std::string& name, const std::string& json);
    /// The client has its state. Until it is ready, nothing more happens to the player, for he would not hear of it.
    void setTold() { m_isTold = true; }
    /// From now on the client's model is whole, and pushes reach it.
    void setReady();
    bool isReady() const { return m_ready; }

private:
    friend class GameServer;
    struct Push {
        std::string name, content;
        bool isNamed;
    };

    void readFrames();
    void logIn(const std::string& line);
    void answer(int id, std::uint32_t index, const std::string& payload);
    engine::Dictionary* answerCommand(const std::string& name, engine::Dictionary* params);
    void tick();
    /// Runs the daily work of all days that have ended since it last ran.
    void endDays();
    /// Does the work, and tells what it has changed about the lord and the quests.
    void watch(const std::function<void()>& work);
    /// Settles what is due, then does the work and undoes it unless it gives true.
    void attempt(const std::function<bool()>& work);
    void sendPushes(double afterSeconds = 0);
    void sendFrame(const std::string& name, std::uint32_t index, const std::string& payload, double afterSeconds = 0);

    GameServer& m_server;
    PlayerState* m_player = nullptr;
    bool m_isTold = false, m_ready = false;
    std::vector<std::string> m_held;
    std::vector<Push> m_afterwards;
};

}
