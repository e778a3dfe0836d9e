#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/TcpServer.h"

namespace server {

class GameServer;
struct Realm;

/// The web services around the game server: accounts ("/login", "/openIdBind", "/account", "/restart"), "/status", the
/// list of servers and the gateway for head pictures. They answer with JSON, or with what a test has told them to.
class WebServices : public TcpServer {
public:
    explicit WebServices(GameServer& game) : m_game(game) {}

    std::string address() const { return "http://127.0.0.1:" + std::to_string(port()); }
    /// The account that a device without one receives first; later ones are new games.
    void addAccount(const std::string& openId, const std::string& uid);
    static void addAccount(Realm& realm, const std::string& openId, const std::string& uid);

    /// The next request of this path receives this, whatever it asks.
    void answerNext(const std::string& path, const std::string& body, int status = 200);
    /// The next request of this path fails with this code.
    void refuseNext(const std::string& path, int code, const std::string& message = "refused");
    /// From now on the status tells that the game is closed for so many seconds; 0 opens it.
    void setMaintenance(int seconds, const std::string& message = "The city gates are being repaired.");
    /// Path and query of every request since the start.
    std::vector<std::string> requests() const;

private:
    using Query = std::map<std::string, std::string>;
    struct Scripted {
        std::string path, body;
        int status;
    };

    std::unique_ptr<Connection> accept() override { return std::make_unique<Connection>(); }
    void received(Connection& connection) override;
    void answer(Connection& connection, const std::string& target);

    /// The JSON for a path; "" when there is none.
    std::string bodyFor(Realm& realm, const std::string& path, Query& query);
    std::string logIn(Realm& realm, Query& query);
    std::string findBinding(Realm& realm, Query& query);
    std::string changeBinding(Realm& realm, Query& query);
    std::string startNewGame(Realm& realm);
    std::string status() const;
    std::string serverList() const;

    GameServer& m_game;
    std::vector<Scripted> m_scripted;
    std::vector<std::string> m_requests;
    int m_closedSeconds = 0;
    std::string m_closedMessage;
};

}
