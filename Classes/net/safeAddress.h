#pragma once

#include <string>

namespace game {

/// Returns true if nobody else can read data on its way to this address: for HTTPS, and for HTTP to 127.0.0.1.
bool isSafeAddress(const std::string& address);

/// Returns true only if the address is one of `places`, which are separated by spaces, or below one of them.
bool isBelow(const std::string& address, const std::string& places);

}
