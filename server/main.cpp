/*
 * Runs the local servers until interrupted, on ports that the arguments may override, and exits
 * with the status of that run; `--help` only prints the usage.
 */
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "server/LocalServers.h"

int main(int argc, char** argv) {
    if (argc > 1 && !std::strcmp(argv[1], "--help")) {
        std::puts("local_server [GAME-PORT [WEB-PORT]]: the local game server and web services, until interrupted");
        return 0;
    }
    server::LocalServers::Options options;
    if (argc > 1) options.gamePort = std::atoi(argv[1]);
    if (argc > 2) options.webPort = std::atoi(argv[2]);
    return server::runUntilInterrupted(options);
}
