#pragma once

#include <functional>
#include <memory>
#include <string>

#include "server/GameServer.h"
#include "server/WebServices.h"

namespace server {

/// The game server and the small web services around it, on free ports of loopback. They run on threads of their own, or
/// inside a test's frame loop:
///
///     server::LocalServers servers;
///     servers.start();                        // with `stepped`, servers.step() in each frame
///     client.connect(servers.game().port());
class LocalServers {
public:
    struct Options {
        /// Ports of the game server and of the web services; 0 selects a free port.
        int gamePort = 0, webPort = 0;
        /// Whether the servers run without threads of their own. They then answer wire messages only during calls of `step`.
        bool stepped = false;
        /// The token that clients must send at log-in, 13 digits.
        std::string token = "1000000000000";
        /// The file in which the realm is saved between starts; "" to save nothing.
        std::string file;
        /// Called with the file's path when the realm cannot be saved for the first time, on any thread.
        std::function<void(const std::string&)> reportUnsaved;
        /// Whether the first account is a new player before the tutorial. Otherwise, it is the sample player.
        bool newPlayer = false;
    };

    LocalServers();
    ~LocalServers();

    /// Starts the servers; false if a port is taken or another process uses the saved game.
    bool start() { return start(Options()); }
    bool start(const Options& options);
    /// Whether the last start failed because another process uses the saved game.
    bool isGameInUse() const { return m_lock && m_lock->isRefused(); }
    void stop();
    void step();
    /// From now until `stop`, answers the named commands of the game in this process, and sends it named pushes.
    void serveNamedCommands();
    /// From now until `stop`, offers the game in this process the sample archives: newer data, picture packs and scripts.
    void offerDownloads();

    GameServer& game() { return *m_game; }
    WebServices& web() { return *m_web; }
    const std::string& token() const { return m_options.token; }

    /// The first account.
    static constexpr const char* uid = "100001";
    static constexpr const char* openId = "local-1";

private:
    void foundRealm();

    Options m_options;
    bool m_isRunning = false;
    std::optional<RealmLock> m_lock;
    /// Exists while named commands are served. A push that reaches the main thread after that is dropped.
    std::shared_ptr<bool> m_serving;
    std::unique_ptr<GameServer> m_game;
    std::unique_ptr<WebServices> m_web;
};

/// Starts the servers, prints their addresses and waits for SIGINT or SIGTERM. Returns the exit code of the process.
int runUntilInterrupted(const LocalServers::Options& options);

}
