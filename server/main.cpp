#include <csignal>
#include <cstdio>
#include <cstdlib>

#include "server/LocalServers.h"

/// local_server [GAME-PORT [WEB-PORT]]: runs until it is interrupted.
int main(int argc, char** argv) {
    server::LocalServers::Options options;
    if (argc > 1) options.gamePort = std::atoi(argv[1]);
    if (argc > 2) options.webPort = std::atoi(argv[2]);

    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    server::LocalServers servers;
    if (!servers.start(options)) {
        std::fprintf(stderr, "The port is taken.\n");
        return 1;
    }
    std::printf("game server: 127.0.0.1:%d, token %s\nweb services: %s\n", servers.game().port(), servers.token().c_str(),
                servers.web().address().c_str());
    std::fflush(stdout);
    int signal;
    sigwait(&signals, &signal);
}
