#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>

struct _GChecksum;

namespace game {

/// MD5 digest, for web services, file names and the detection of damaged files. Not suitable for security.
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

    /// Returns the digest of all data so far. More data may follow.
    std::array<std::uint8_t, 16> digest() const;
    /// Returns the digest as 32 lower-case hexadecimal digits.
    std::string toString() const;
    static std::string bytesToHexString(const std::uint8_t* bytes, std::size_t length);

private:
    using State = std::unique_ptr<_GChecksum, void (*)(_GChecksum*)>;
    State m_state;
};

}
