#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/TcpServer.h"

namespace server {

class GameServer;

/// The web services around the game server: accounts ("/login", "/openIdBind", "/account", "/restart"), "/status" and
/// the list of servers. They answer with JSON, or with what a test has told them to.
class WebServices : public TcpServer {
public:
    explicit WebServices(GameServer& game) : m_game(game) {}

    std::string address() const { return "http://127.0.0.1:" + std::to_string(port()); }
    /// The account that a device without one receives first; later ones are new games.
    void addAccount(const std::string& openId, const std::string& uid);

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
    struct Account {
        std::string uid;
        /// Accounts of social networks by channel.
        std::map<std::string, std::string> bindings;
    };

    std::unique_ptr<Connection> accept() override { return std::make_unique<Connection>(); }
    void received(Connection& connection) override;
    void answer(Connection& connection, const std::string& target);

    /// The JSON for a path; "" when there is none.
    std::string bodyFor(const std::string& path, Query& query);
    std::string logIn(Query& query);
    std::string findBinding(Query& query);
    std::string changeBinding(Query& query);
    std::string startNewGame();
    std::string status() const;
    std::string serverList() const;

    GameServer& m_game;
    /// By open id.
    std::map<std::string, Account> m_accounts;
    std::string m_firstAccount;
    int m_created = 0;
    std::vector<Scripted> m_scripted;
    std::vector<std::string> m_requests;
    int m_closedSeconds = 0;
    std::string m_closedMessage;
};

}
