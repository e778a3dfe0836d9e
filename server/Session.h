#pragma once

#include "server/GameServer.h"

namespace server {

/// One client's connection to the game server. Its records (see `of`) last as long as the connection.
class Session : public TcpServer::Connection, public Records {
public:
    explicit Session(GameServer& server) : m_server(server) {}

    PlayerState& player() { return *m_player; }
    int port() const { return m_server.port(); }
    Realm& realm() { return m_server.m_realm; }
    /// Sends a push at once.
    void push(const google::protobuf::Message& message);
    /// Sends a push after the present answer or tick. It is dropped if the request is refused or the client is not ready.
    void pushAfter(const google::protobuf::Message& message);
    /// Like `pushAfter`, for a named push. `json` is its "params" and may contain the placeholders of `fillMarks`.
    void pushNamed(const std::string& name, const std::string& json);
    /// Marks the log-in state as sent. From then until the client is ready, no ticks run, because the client would miss their
    /// pushes.
    void setLogInSent() { m_isLogInSent = true; }
    /// Marks the client as ready: it has loaded its log-in state and receives pushes from now on.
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
    /// Completes and sends the reply. `result` is 0 if the request was granted, or else the reason for the refusal.
    void sendReply(google::protobuf::Message& reply, std::uint32_t index, int result, const GameServer::SimulatedFault& fault);
    /// Drops the connection, the requests that arrived behind the present one, and pending pushes.
    void hangUp();
    engine::Dictionary* answerCommand(const std::string& name, engine::Dictionary* params);
    void tick();
    /// Runs `OnDayEnd` for each day that has ended since the last call.
    void endDays();
    /// Runs `work`, then pushes what has changed about the lord and the quests.
    void watch(const std::function<void()>& work);
    /// Ends what is due, then runs `work`; if that returns false, restores the player and the realm's records.
    void attempt(const std::function<bool()>& work);
    void sendPushes(double afterSeconds = 0);
    void sendFrame(const std::string& name, std::uint32_t index, const std::string& payload, double afterSeconds = 0);

    GameServer& m_server;
    PlayerState* m_player = nullptr;
    bool m_isLogInSent = false, m_ready = false;
    /// Frames that wait for others, see `GameServer::joinFrames`.
    std::vector<std::string> m_heldFrames;
    std::vector<Push> m_afterwards;
};

}
