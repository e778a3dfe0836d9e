#include "Classes/net/safeAddress.h"

namespace game {

bool isSafeAddress(const std::string& address) {
    const std::string loopback = "http://127.0.0.1";
    if (address.rfind("https://", 0) == 0) return true;
    if (address.rfind(loopback, 0) != 0) return false;
    const std::string port = address.substr(loopback.size(), address.find('/', loopback.size()) - loopback.size());
    return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == std::string::npos);
}

}
