#pragma once

#include <functional>
#include <string>

namespace engine {

/// Unpacks archives. An archive with an entry that would leave the target folder is rejected.
class Zip {
public:
    /// Returns false and logs one error if the archive is damaged, missing, or larger than `limit` bytes when unpacked. `progress` can
    /// return false to stop the unpacking.
    static bool unpack(const std::string& archive, const std::string& folder, long long limit = 1LL << 30,
                       const std::function<bool(long long done, long long all)>& progress = nullptr);
    /// Reads one file of an archive.
    static bool readEntry(const std::string& archive, const std::string& name, std::string& contents);
};

}
