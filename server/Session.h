#pragma once

#include "server/GameServer.h"

class DsePlayerPush;
class DseTaskPush;

namespace server {

/// One client's connection to the game server, from the log-in line on.
class Session : public TcpServer::Connection {
public:
    explicit Session(GameServer& server) : m_server(server) {}

    PlayerState& player() { return *m_player; }
    /// Sends it unasked.
    void push(const google::protobuf::Message& message);
    /// Sends it unasked, behind the answer that is being made.
    void pushAfter(const google::protobuf::Message& message);
    /// From now on the client's model is whole, and pushes reach it.
    void setReady() { m_ready = true; }
    bool isReady() const { return m_ready; }

private:
    friend class GameServer;
    void readFrames();
    void logIn(const std::string& line);
    void answer(int id, std::uint32_t index, const std::string& payload);
    /// Tells what has changed about the lord since then.
    void tellLord(const DsePlayerPush& known);
    void tellQuests(const DseTaskPush& known);
    void sendFrame(const std::string& name, std::uint32_t index, const std::string& payload, double afterSeconds = 0);

    GameServer& m_server;
    PlayerState* m_player = nullptr;
    bool m_ready = false;
    std::vector<std::string> m_held;
    std::vector<std::pair<std::string, std::string>> m_afterwards;
};

}
