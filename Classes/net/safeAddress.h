#pragma once

#include <string>

namespace game {

/// Whether nobody can read or change what travels: HTTPS, or plain HTTP that never leaves the device.
bool isSafeAddress(const std::string& address);

/// Whether it leads to one of these places, which stand with spaces between, or to something below them.
bool isBelow(const std::string& address, const std::string& places);

}
