#pragma once

#include <string>

namespace game {

/// Returns true if nobody else can read data on its way to this address. This is so for HTTPS, and for HTTP if the address is on this
/// device.
bool isSafeAddress(const std::string& address);

/// Returns true if the address is allowed. `places` contains the allowed addresses, separated by spaces. All addresses below them are
/// allowed, too.
bool isBelow(const std::string& address, const std::string& places);

}
