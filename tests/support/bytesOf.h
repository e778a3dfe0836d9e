#pragma once

#include <string>

/// Converts hexadecimal digits to bytes, for small files that tests contain as text.
inline std::string bytesOf(const std::string& hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 2) bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}
