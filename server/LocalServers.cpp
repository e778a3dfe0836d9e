#include "server/LocalServers.h"

#include <csignal>
#include <cstdio>

namespace server {

LocalServers::LocalServers() = default;

LocalServers::~LocalServers() { stop(); }

bool LocalServers::start(const Options& options) {
    m_options = options;
    m_game = std::make_unique<GameServer>(options.token);
    m_web = std::make_unique<WebServices>(*m_game);
    m_game->addPlayer(samplePlayer(uid, openId));
    m_web->addAccount(openId, uid);
    if (!m_game->listen(options.gamePort) || !m_web->listen(options.webPort)) return false;
    if (options.stepped) return true;
    m_game->startThread();
    m_web->startThread();
    return true;
}

void LocalServers::stop() {
    if (m_web) m_web->stop();
    if (m_game) m_game->stop();
}

void LocalServers::step() {
    m_web->step();
    m_game->step();
}

int runUntilInterrupted(const LocalServers::Options& options) {
    // Blocked before any thread starts, so that all of them leave the signals to this one.
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    LocalServers servers;
    if (!servers.start(options)) {
        std::fprintf(stderr, "The port is taken.\n");
        return 1;
    }
    std::printf("game server: 127.0.0.1:%d, token %s\nweb services: %s\n", servers.game().port(), servers.token().c_str(),
                servers.web().address().c_str());
    std::fflush(stdout);
    int signal;
    sigwait(&signals, &signal);
    return 0;
}

}
