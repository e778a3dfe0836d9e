#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/TcpServer.h"

namespace server {

class GameServer;
struct Realm;

/// The web services around the game server: accounts ("/login", "/openIdBind", "/account", "/restart"), "/status", the list of servers,
/// uploads of head pictures, translations and downloads. A test can set other answers.
class WebServices : public TcpServer {
public:
    explicit WebServices(GameServer& game) : m_game(game) {}

    std::string address() const { return "http://127.0.0.1:" + std::to_string(port()); }
    /// Adds an account for a player. Devices without an account receive the one that logged in last or, before any log-in, the one that was
    /// added first.
    void addAccount(const std::string& openId, const std::string& uid);
    static void addAccount(Realm& realm, const std::string& openId, const std::string& uid);

    /// The next request to this path receives this response, whatever its query.
    void answerNext(const std::string& path, const std::string& body, int status = 200);
    /// The next request to this path receives this error code and message, as JSON.
    void refuseNext(const std::string& path, int code, const std::string& message = "refused");
    /// From now on, "/status" reports that the game is closed for this many seconds; 0 reopens it.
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

    /// Returns the JSON for a path; "" if the path is unknown.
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
