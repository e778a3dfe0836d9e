/*
 * Feeds bytes into a GLib checksum that each object owns, and turns the result into 16 bytes or
 * hexadecimal text. Data may arrive in several calls of `update`; `reset` starts a new digest in
 * the same object.
 */
#include "Classes/Ext/MD5.h"

#include <glib.h>

#include <istream>

namespace game {

MD5::MD5() : m_state(g_checksum_new(G_CHECKSUM_MD5), &g_checksum_free) {}

void MD5::update(const void* bytes, std::size_t length) {
    g_checksum_update(m_state.get(), static_cast<const guchar*>(bytes), static_cast<gssize>(length));
}

void MD5::update(std::istream& file, const std::function<bool()>& isWanted) {
    // The last `read` fails if fewer bytes than a block remain, but `gcount` still counts them:
    // 70000 bytes arrive as 65536 and then 4464. The read after that yields 0 bytes and ends the
    // loop.
    char block[65536];
    while ((!isWanted || isWanted()) && (file.read(block, sizeof block) || file.gcount() > 0))
        update(block, static_cast<std::size_t>(file.gcount()));
}

void MD5::reset() { g_checksum_reset(m_state.get()); }

std::array<std::uint8_t, 16> MD5::digest() const {
    // Read the digest from a copy, because no data could be added to the original afterwards.
    const State copy(g_checksum_copy(m_state.get()), &g_checksum_free);
    std::array<std::uint8_t, 16> bytes{};
    gsize length = bytes.size();
    g_checksum_get_digest(copy.get(), bytes.data(), &length);
    return bytes;
}

std::string MD5::toString() const {
    const auto bytes = digest();
    return bytesToHexString(bytes.data(), bytes.size());
}

std::string MD5::bytesToHexString(const std::uint8_t* bytes, std::size_t length) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    for (std::size_t i = 0; i < length; ++i) text += {digits[bytes[i] / 16], digits[bytes[i] % 16]};
    return text;
}

}
