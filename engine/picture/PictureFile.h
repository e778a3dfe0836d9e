#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

/// What the readers of the single picture formats share.
namespace engine::pictureFile {

/// Read before decoding, which takes as much memory as a damaged header asks for.
struct Header {
    const char* type = nullptr;
    int width = 0, height = 0;
};

/// Premultiplied RGBA, or ETC1 as it stands in the file. Empty when damaged.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;
    std::string etc1;

    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), rgba(static_cast<std::size_t>(w) * static_cast<std::size_t>(h) * 4) {}
    std::uint8_t* row(int y) { return rgba.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width) * 4; }
};

/// At most 0x7fffffff; what lies beyond the end counts as 0.
inline int number(const std::string& bytes, std::size_t at, int count, bool littleEnd = false) {
    unsigned value = 0;
    for (int i = 0; i < count; ++i) {
        const std::size_t place = at + static_cast<std::size_t>(littleEnd ? count - 1 - i : i);
        value = value << 8 | (place < bytes.size() ? static_cast<unsigned char>(bytes[place]) : 0);
    }
    return static_cast<int>(std::min(value, 0x7fffffffu));
}

// The pictures of downloaded packs: ETC1 behind a short header (".pkm"), and PVR files packed with zlib (".pvr.ccz").

inline constexpr char pack[] = "pack";
/// Without a type when the file is neither, or in a format that is not read.
Header packHeader(const std::string& bytes);
Pixels readPack(const std::string& bytes);

}
