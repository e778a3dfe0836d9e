#pragma once

#include <string>

#include "engine/base/Values.h"

namespace game {

/// Stores an address to which a developer wants the log to be sent. This build sends no log, so the address has no effect.
struct UDPLogger {
    static UDPLogger* shared() {
        static UDPLogger instance;
        return &instance;
    }
    void setUDPIPANDPORT(const std::string& newHost, const std::string& newPort) {
        host = newHost;
        port = engine::text::toInt(newPort);
        isEnabled = true;
    }

    std::string host;
    int port = 0;
    bool isEnabled = false;
};

}
