#pragma once

#include <string>

namespace game {

/// Whether nobody can read or change what travels: HTTPS, or plain HTTP that never leaves the device.
bool isSafeAddress(const std::string& address);

}
