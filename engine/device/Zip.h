#pragma once

#include <functional>
#include <string>

namespace engine {

/// Unpacks archives. An archive is rejected if the path of an entry leads out of the target folder.
class Zip {
public:
    /// Unpacks an archive into a folder. Returns false and logs one error if the archive is damaged, missing, or larger than `limit` bytes
    /// when unpacked. `progress` receives the number of unpacked bytes so far and the total, and can return false to stop.
    static bool unpack(const std::string& archive, const std::string& folder, long long limit = 1LL << 30,
                       const std::function<bool(long long done, long long all)>& progress = nullptr);
};

}
