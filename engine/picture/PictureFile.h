#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

/// Definitions that the readers of the image formats share.
namespace engine::pictureFile {

/// Type and size of an image. An image that is too large is rejected by its header, before it takes any memory.
struct Header {
    const char* type = nullptr;
    int width = 0, height = 0;
};

/// Pixels of an image: either premultiplied RGBA in `rgba`, or the file's ETC1 blocks in `etc1`. Both are empty if the file is damaged.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;
    std::string etc1;

    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), rgba(static_cast<std::size_t>(w) * static_cast<std::size_t>(h) * 4) {}
    std::uint8_t* row(int y) { return rgba.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width) * 4; }
};

/// Reads an unsigned number of `count` bytes. A value above 0x7fffffff becomes 0x7fffffff, and bytes beyond the end of the file count as 0.
inline int number(const std::string& bytes, std::size_t at, int count, bool littleEnd = false) {
    unsigned value = 0;
    for (int i = 0; i < count; ++i) {
        const std::size_t place = at + static_cast<std::size_t>(littleEnd ? count - 1 - i : i);
        value = value << 8 | (place < bytes.size() ? static_cast<unsigned char>(bytes[place]) : 0);
    }
    return static_cast<int>(std::min(value, 0x7fffffffu));
}

// Image formats of downloaded packs: ETC1 with a short header (".pkm"), and PVR files compressed with zlib (".pvr.ccz").

inline constexpr char pack[] = "pack";
/// Returns the type and size of an image in one of these formats. The type is null for any other file, and for unsupported pixel formats.
Header packHeader(const std::string& bytes);
Pixels readPack(const std::string& bytes);

}
