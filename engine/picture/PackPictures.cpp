#include "engine/picture/PictureFile.h"

#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <map>

#include "engine/picture/Etc1.h"

namespace engine::pictureFile {

namespace {

constexpr std::size_t shortHeader = 16, pvrHeader = 52, largestNotes = 65536;
constexpr std::uint64_t highestRatio = 1032;  // the highest compression that zlib can reach

/// Colour channel. A pixel format lists its channels from the highest bit down. If all have 8 bits, the file stores them as bytes in this
/// order; otherwise it stores each pixel as a little-endian number.
struct Channel {
    char name;  // first letter of red, green, blue, alpha, luminance or intensity; intensity is luminance and alpha in one
    int bits;
};

/// Position and format of the pixels in a file.
struct Layout {
    int width = 0, height = 0;
    int storedWidth = 0;  // greater than `width` if the ETC1 blocks are padded
    std::size_t start = 0;
    std::vector<Channel> channels;  // empty for ETC1

    int pixelBits() const {
        int sum = 0;
        for (const Channel& channel : channels) sum += channel.bits;
        return sum;
    }
    std::size_t size() const {
        if (channels.empty()) return etc1::sizeOf(storedWidth, height);
        return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * static_cast<std::size_t>(pixelBits() / 8);
    }
};

bool isPkm(const std::string& bytes) { return bytes.compare(0, 8, std::string("PKM 10\0\0", 8)) == 0; }
bool isCcz(const std::string& bytes) { return bytes.compare(0, 6, std::string("CCZ!\0\0", 6)) == 0; }

/// Returns at most the first `most` bytes of the unpacked data; none if the data is damaged.
std::string unpacked(const std::string& bytes, std::size_t most) {
    std::string result(static_cast<std::size_t>(std::min<std::uint64_t>(most, bytes.size() * highestRatio)), '\0');
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return {};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data() + shortHeader));
    stream.avail_in = static_cast<uInt>(bytes.size() - shortHeader);
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    const int status = inflate(&stream, Z_SYNC_FLUSH);
    result.resize(status == Z_OK || status == Z_STREAM_END || status == Z_BUF_ERROR ? stream.total_out : 0);
    inflateEnd(&stream);
    return result;
}

Layout layoutOfPkm(const std::string& bytes) {
    const auto at = [&bytes](std::size_t place) { return number(bytes, place, 2); };
    Layout layout{at(12), at(14), at(8), shortHeader, {}};
    return layout.storedWidth < layout.width ? Layout() : layout;
}

/// Reads the header of a PVR file of version 2, which identifies the pixel format by a number.
Layout layoutOfPvr2(const std::string& file) {
    static const std::map<int, std::vector<Channel>> formats = {
        {0x10, {{'r', 4}, {'g', 4}, {'b', 4}, {'a', 4}}},
        {0x11, {{'r', 5}, {'g', 5}, {'b', 5}, {'a', 1}}},
        {0x12, {{'r', 8}, {'g', 8}, {'b', 8}, {'a', 8}}},
        {0x13, {{'r', 5}, {'g', 6}, {'b', 5}}},
        {0x15, {{'r', 8}, {'g', 8}, {'b', 8}}},
        {0x16, {{'l', 8}}},
        {0x17, {{'l', 8}, {'a', 8}}},
        {0x1a, {{'b', 8}, {'g', 8}, {'r', 8}, {'a', 8}}},
        {0x1b, {{'a', 8}}},
        {0x36, {}},
    };
    const auto at = [&file](std::size_t place) { return number(file, place, 4, true); };
    const auto format = formats.find(at(16) & 0xff);
    if (format == formats.end()) return {};
    return {at(8), at(4), at(8), pvrHeader, format->second};
}

/// Reads the header of a PVR file of version 3. It describes the pixel format by four channel names and the bits of each, or a compressed
/// format by a number.
Layout layoutOfPvr3(const std::string& file) {
    constexpr int compressed = 6;  // id of the ETC1 format in PVR files
    const auto at = [&file](std::size_t place) { return number(file, place, 4, true); };
    Layout layout{at(28), at(24), at(28), pvrHeader + static_cast<std::size_t>(at(48)), {}};
    if (layout.start > largestNotes) return {};
    if (at(12) == 0) return at(8) == compressed ? layout : Layout();
    for (std::size_t i = 8; i < 12 && file[i]; ++i) {
        layout.channels.push_back({file[i], file[i + 4]});
        if (!std::strchr("rgbali", file[i]) || file[i + 4] < 1 || file[i + 4] > 8) return {};
    }
    return layout.channels.empty() || layout.pixelBits() % 8 ? Layout() : layout;
}

Layout layoutOfPvr(const std::string& file) {
    if (file.size() < pvrHeader) return {};
    if (file.compare(0, 4, "PVR\3") == 0) return layoutOfPvr3(file);
    return file.compare(44, 4, "PVR!") == 0 ? layoutOfPvr2(file) : Layout();
}

Layout layoutOf(const std::string& bytes) {
    if (bytes.size() <= shortHeader) return {};
    if (isPkm(bytes)) return layoutOfPkm(bytes);
    return isCcz(bytes) ? layoutOfPvr(unpacked(bytes, pvrHeader)) : Layout();
}

/// Returns the ETC1 blocks of an image, without the padding blocks at the end of each row.
std::string blocksOf(const std::string& file, const Layout& layout) {
    const std::size_t stored = etc1::sizeOf(layout.storedWidth, 1), needed = etc1::sizeOf(layout.width, 1);
    std::string blocks;
    for (std::size_t at = layout.start; at < layout.start + layout.size(); at += stored) blocks.append(file, at, needed);
    return blocks;
}

void convert(const Layout& layout, const char* from, std::uint8_t* rgba) {
    const bool hasWholeBytes = layout.pixelBits() == 8 * static_cast<int>(layout.channels.size());
    std::string names;
    for (const Channel& channel : layout.channels) names += channel.name;
    if (hasWholeBytes && names == "rgba") {
        std::memcpy(rgba, from, layout.size());
        return;
    }
    const int size = layout.pixelBits() / 8;
    for (int i = 0; i < layout.width * layout.height; ++i, from += size, rgba += 4) {
        unsigned value = 0;
        for (int byte = 0; byte < size; ++byte)
            value = value << 8 | static_cast<unsigned char>(from[hasWholeBytes ? byte : size - 1 - byte]);
        int shift = 8 * size;
        rgba[3] = 255;
        for (const Channel& channel : layout.channels) {
            shift -= channel.bits;
            const unsigned most = (1u << channel.bits) - 1;
            const auto part = static_cast<std::uint8_t>(((value >> shift & most) * 255 + most / 2) / most);
            switch (channel.name) {
                case 'r': rgba[0] = part; break;
                case 'g': rgba[1] = part; break;
                case 'b': rgba[2] = part; break;
                case 'a': rgba[3] = part; break;
                case 'i': rgba[3] = part; [[fallthrough]];
                default: rgba[0] = rgba[1] = rgba[2] = part; break;
            }
        }
    }
}

}

Header packHeader(const std::string& bytes) {
    const Layout layout = layoutOf(bytes);
    return layout.width ? Header{pack, layout.width, layout.height} : Header();
}

/// Reads an image of a downloaded pack. ETC1 images stay compressed. The colours of all others stay as stored, because PVR files contain
/// premultiplied colours.
Pixels readPack(const std::string& bytes) {
    const Layout layout = layoutOf(bytes);
    const std::size_t end = layout.start + layout.size();
    const std::string file = isPkm(bytes) ? bytes : unpacked(bytes, end);
    if (file.size() < end) return {};
    if (!layout.channels.empty()) {
        Pixels pixels(layout.width, layout.height);
        convert(layout, file.data() + layout.start, pixels.rgba.data());
        return pixels;
    }
    Pixels pixels;
    pixels.width = layout.width;
    pixels.height = layout.height;
    pixels.etc1 = blocksOf(file, layout);
    return pixels;
}

}
