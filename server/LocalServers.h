#pragma once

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
        /// 0 for free ones.
        int gamePort = 0, webPort = 0;
        /// Without threads: `step` does the work.
        bool stepped = false;
        /// What clients show at log-in, 13 digits.
        std::string token = "1000000000000";
        /// Where the realm is kept between starts; "" for nowhere.
        std::string file;
        /// The first account begins before the tutorial, not as the sample player.
        bool newPlayer = false;
    };

    LocalServers();
    ~LocalServers();

    /// False when a port is taken.
    bool start() { return start(Options()); }
    bool start(const Options& options);
    void stop();
    void step();
    /// Until `stop`, the game of this process has its named commands answered here, and receives named pushes.
    void serveNamedCommands();
    /// Until `stop`, the game of this process is told of the sample archives: newer data, a picture pack and scripts.
    void offerDownloads();

    GameServer& game() { return *m_game; }
    WebServices& web() { return *m_web; }
    const std::string& token() const { return m_options.token; }

    /// The sample account.
    static constexpr const char* uid = "100001";
    static constexpr const char* openId = "local-1";

private:
    void foundRealm();

    Options m_options;
    bool m_isRunning = false;
    /// Lives while named commands are served; pushes that are under way look at it.
    std::shared_ptr<bool> m_serving;
    std::unique_ptr<GameServer> m_game;
    std::unique_ptr<WebServices> m_web;
};

/// Starts the servers, tells their addresses and waits for an interruption; a process's whole work and exit code.
int runUntilInterrupted(const LocalServers::Options& options);

}
