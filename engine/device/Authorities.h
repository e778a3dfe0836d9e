#pragma once

#include <string>

namespace engine {

/// Who vouches for the servers that HTTPS reaches. To be set before the first transfer.
namespace authorities {
/// A file of certificates; "" leaves the choice to the transfer library, which knows a desktop's.
const std::string& file();
void setFile(const std::string& path);
/// Phones keep each authority in a file of its own, under names that the transfer library does not look for: joins them into
/// one file, which counts from now on. False, and nothing changes, where the folder holds none.
bool gather(const std::string& folder, const std::string& path);
}

}
