#include <cstdlib>

#include "server/LocalServers.h"

/// local_server [GAME-PORT [WEB-PORT]]: runs until it is interrupted.
int main(int argc, char** argv) {
    server::LocalServers::Options options;
    if (argc > 1) options.gamePort = std::atoi(argv[1]);
    if (argc > 2) options.webPort = std::atoi(argv[2]);
    return server::runUntilInterrupted(options);
}
