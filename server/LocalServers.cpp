#include "LocalServers.h"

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

}
