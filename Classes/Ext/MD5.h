#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>

struct _GChecksum;

namespace game {

/// Calculates an MD5 digest. It is used for web services, for file names, and to detect damaged files. MD5 does not protect against
/// attackers.
class MD5 {
public:
    MD5();
    MD5(const void* bytes, std::size_t length) : MD5() { update(bytes, length); }
    explicit MD5(const std::string& text) : MD5() { update(text); }
    explicit MD5(std::istream& file) : MD5() { update(file); }

    void update(const void* bytes, std::size_t length);
    void update(const std::string& text) { update(text.data(), text.size()); }
    /// Adds the contents of the file to the digest. Stops early once `isWanted` returns false.
    void update(std::istream& file, const std::function<bool()>& isWanted = nullptr);
    void reset();

    /// Returns the digest of all data that was added so far. More data can be added afterwards.
    std::array<std::uint8_t, 16> digest() const;
    /// Returns the digest as 32 lower-case hexadecimal digits.
    std::string toString() const;
    static std::string bytesToHexString(const std::uint8_t* bytes, std::size_t length);

private:
    using State = std::unique_ptr<_GChecksum, void (*)(_GChecksum*)>;
    State m_state;
};

}
