#include "Classes/net/safeAddress.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <sstream>

namespace game {

bool isSafeAddress(const std::string& address) {
    const std::string loopback = "http://127.0.0.1";
    if (address.rfind("https://", 0) == 0) return true;
    if (address.rfind(loopback, 0) != 0) return false;
    const std::string port = address.substr(loopback.size(), address.find('/', loopback.size()) - loopback.size());
    return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == std::string::npos);
}

bool isBelow(const std::string& address, const std::string& places) {
    // Reject ".." anywhere, also in its encoded form, because it could lead out of the allowed address. Searching for "/.." is not enough,
    // because browsers accept other separators than "/". Also reject white space: browsers ignore it, so it could hide a "..".
    const auto isBlank = [](char letter) { return static_cast<unsigned char>(letter) <= ' '; };
    if (boost::contains(address, "..") || boost::icontains(address, "%2e") || std::any_of(address.begin(), address.end(), isBlank))
        return false;
    std::istringstream names(places);
    for (std::string place; names >> place;) {
        place.erase(place.find_last_not_of('/') + 1);
        if (place.empty() || !boost::starts_with(address, place)) continue;
        // The allowed address must be followed by a separator. Otherwise, "http://game.example" would also allow "http://game.example.org".
        if (address.size() == place.size() || std::string("/?#").find(address[place.size()]) != std::string::npos) return true;
    }
    return false;
}

}
