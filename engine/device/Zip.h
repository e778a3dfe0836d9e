#pragma once

#include <functional>
#include <string>

namespace engine {

/// Unpacks archives. An entry never leaves the target folder: one that would ends the unpacking.
class Zip {
public:
    /// False, with one error line, for a damaged or missing archive, or one larger unpacked than `limit` bytes. `progress` ends
    /// it by answering false.
    static bool unpack(const std::string& archive, const std::string& folder, long long limit = 1LL << 30,
                       const std::function<bool(long long done, long long all)>& progress = nullptr);
    /// One file out of an archive.
    static bool readEntry(const std::string& archive, const std::string& name, std::string& contents);
};

}
