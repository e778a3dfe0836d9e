/*
 * Asks the Android shell for a game server's address, zone and port through static Java methods.
 */
#include "Classes/app/shell/GamePublisher.h"

#include "Classes/engine.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
constexpr const char* services = "org/lumo/ext/CppCallJava";
constexpr int usualPort = 80;
}

std::string GamePublisher::getServerIp() { return Shell::callString(services, "getServerIp", "()Ljava/lang/String;"); }

std::string GamePublisher::getServerZone() { return Shell::callString(services, "getServerZone", "()Ljava/lang/String;"); }

// Checks for the method first, so that a missing method yields 80 while a port that Java returns
// is passed on unchanged.
int GamePublisher::getServerPort() {
    return Shell::has(services, "getServerPort", "()I") ? Shell::callInt(services, "getServerPort", "()I") : usualPort;
}

}
