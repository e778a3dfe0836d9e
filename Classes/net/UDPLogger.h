#pragma once

#include <string>

#include "engine/base/Values.h"

namespace game {

/// The address to which a developer wants to send the log. Only the address is stored: no log line leaves the device.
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
