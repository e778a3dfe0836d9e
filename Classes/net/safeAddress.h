#pragma once

#include <string>

namespace game {

/// Whether data sent to this address is protected: by HTTPS, or because plain HTTP stays on this device.
bool isSafeAddress(const std::string& address);

/// Whether the address equals one of the addresses in `places`, which are separated by spaces, or is below one of them.
bool isBelow(const std::string& address, const std::string& places);

}
