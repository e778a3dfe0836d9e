#include "LocalServers.h"

namespace server {

LocalServers::LocalServers() = default;

LocalServers::~LocalServers() { stop(); }

bool LocalServers::start(const Options& options) {
    m_options = options;
    m_game = std::make_unique<GameServer>(options.token);
    m_game->addPlayer(samplePlayer(uid, openId));
    if (!m_game->listen(options.gamePort)) return false;
    if (!options.stepped) m_game->startThread();
    return true;
}

void LocalServers::stop() {
    if (m_game) m_game->stop();
}

void LocalServers::step() { m_game->step(); }

std::string LocalServers::webAddress() const { return ""; }

}
