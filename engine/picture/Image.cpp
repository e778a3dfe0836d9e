/*
 * Turns image files into `Image` objects and writes images back as PNG. Type and size come from
 * the header, so an unknown or oversized file is refused before its pixels are decoded. The reader
 * chosen by type returns either premultiplied RGBA or ETC1 blocks, and the blocks are decoded only
 * when someone asks for pixels. Loading by path also attaches the separate opacity image of a
 * ".pkm" file. The functions that return a plain pointer pass their result through `handOver`.
 */
#include <SDL2/SDL_image.h>
#include <cairo.h>
#include <png.h>

#include <cstring>
#include <filesystem>
#include <mutex>

#include "engine/base/endsWith.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/picture/Etc1.h"
#include "engine/picture/ForeignPicture.h"
#include "engine/picture/PictureFile.h"
#include "engine/picture/Texture.h"

namespace engine {

namespace {

using namespace pictureFile;

// Also keeps pixel counts within `int`: 8192 * 8192 is 67,108,864 pixels, or 256 MiB as RGBA.
constexpr int largestSide = 8192;
constexpr int quicklyDecoded = 128 * 128;
// Types are compared by address, so `headerOf` must return this constant itself, not an equal
// string.
const char* const png = "PNG";

// Walks from segment to segment, starting behind the two-byte start marker. A segment's length
// counts its own two bytes but not the marker: after a segment at 2 with length 16, the next
// marker is at 2 + 2 + 16 = 20.
Header jpegHeader(const std::string& bytes) {
    for (std::size_t at = 2; at + 9 < bytes.size();) {
        const int marker = number(bytes, at, 2);
        if (marker >> 8 != 0xff) break;
        // The three exceptions lie in the range of the frame markers but do not start a frame, so
        // they hold no image size.
        const bool frame = marker >= 0xffc0 && marker <= 0xffcf && marker != 0xffc4 && marker != 0xffc8 && marker != 0xffcc;
        if (frame) return {"JPG", number(bytes, at + 7, 2), number(bytes, at + 5, 2)};
        // Stop at a JPEG marker without a length field, because the position of the next marker is then unknown.
        if (marker == 0xff00 || marker == 0xff01 || (marker >= 0xffd0 && marker <= 0xffd9)) break;
        // 0xffff means a fill byte before the marker, so move by one byte only. A length below 2
        // would not even cover its own field and counts as 2.
        at += marker == 0xffff ? 1 : 2 + static_cast<std::size_t>(std::max(2, number(bytes, at + 2, 2)));
    }
    return {};
}

// Needs the 30 bytes that `headerOf` checks for: the last size field ends at byte 29.
Header webpHeader(const std::string& bytes) {
    if (bytes.compare(12, 4, "VP8X") == 0) return {"WEBP", 1 + number(bytes, 24, 3, true), 1 + number(bytes, 27, 3, true)};
    if (bytes.compare(12, 4, "VP8L") == 0) {
        // Each side is stored less one in 14 bits: 100 x 50 is 99 + (49 << 14) = 802915.
        const int sizes = number(bytes, 21, 4, true);
        return {"WEBP", 1 + (sizes & 0x3fff), 1 + (sizes >> 14 & 0x3fff)};
    }
    // The upper two bits of each number are a scaling hint and not part of the size.
    return {"WEBP", number(bytes, 26, 2, true) & 0x3fff, number(bytes, 28, 2, true) & 0x3fff};
}

Header headerOf(const std::string& bytes) {
    // Packs come before the length check because they can be shorter: a ".pkm" file of 4 x 4
    // pixels has 16 + 8 = 24 bytes.
    if (const Header header = packHeader(bytes); header.type) return header;
    if (bytes.size() < 30) return {};
    if (bytes.compare(0, 8, "\x89PNG\r\n\x1a\n") == 0) return {png, number(bytes, 16, 4), number(bytes, 20, 4)};
    if (bytes.compare(0, 2, "\xff\xd8") == 0) return jpegHeader(bytes);
    if (bytes.compare(0, 4, "RIFF") == 0 && bytes.compare(8, 4, "WEBP") == 0) return webpHeader(bytes);
    return {};
}

// Adding 127 rounds to the nearest value: colour 201 with alpha 128 is 25728 / 255 = 100.9 and
// becomes 101.
void premultiply(std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 0; i < rgba.size(); i += 4) {
        const unsigned alpha = rgba[i + 3];
        if (alpha == 255) continue;
        for (std::size_t c = i; c < i + 3; ++c) rgba[c] = static_cast<std::uint8_t>((rgba[c] * alpha + 127) / 255);
    }
}

/// Decodes a PNG file with libpng, because SDL_image never returns from a truncated one.
Pixels readPng(const std::string& bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    image.format = PNG_FORMAT_RGBA;
    // Treats 16-bit files without gamma information as sRGB; libpng would otherwise take them as
    // linear and change their brightness.
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    // libpng frees its own state here even on failure, so no return needs `png_image_free`.
    if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr)) return {};
    premultiply(pixels.rgba);
    return pixels;
}

Pixels readOther(const std::string& bytes, const char* type) {
    static std::once_flag initialised;
    // Several worker threads may decode their first image at the same time.
    std::call_once(initialised, [] { IMG_Init(IMG_INIT_JPG | IMG_INIT_WEBP); });
    SDL_Surface* surface = IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, type);
    // RGBA32 means the byte order R, G, B, A on any processor, which is the order of `Pixels`.
    SDL_Surface* rgba = surface ? SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
    SDL_FreeSurface(surface);
    if (!rgba) return {};
    Pixels pixels(rgba->w, rgba->h);
    // Copy by rows, because a surface may pad its rows: `pitch` can exceed width * 4.
    for (int y = 0; y < pixels.height; ++y)
        std::memcpy(pixels.row(y), static_cast<const char*>(rgba->pixels) + rgba->pitch * y, static_cast<std::size_t>(pixels.width) * 4);
    SDL_FreeSurface(rgba);
    premultiply(pixels.rgba);
    return pixels;
}

// The extra reference belongs to the later autorelease, so the image outlives the `Ref` that goes
// out of scope in the caller.
Image* handOver(const Ref<Image>& image) {
    if (!image) return nullptr;
    image->retain();
    return static_cast<Image*>(image->autorelease());
}

}

Ref<Image> Image::decode(const std::string& bytes, const std::string& name) {
    const Header header = headerOf(bytes);
    if (!header.type || header.width < 1 || header.height < 1) {
        log::error("Image %s is damaged or of an unknown type", name.c_str());
        return nullptr;
    }
    if (header.width > largestSide || header.height > largestSide) {
        log::error("Image %s is too large: %d x %d", name.c_str(), header.width, header.height);
        return nullptr;
    }
    Pixels pixels = header.type == pack ? readPack(bytes) : header.type == png ? readPng(bytes) : readOther(bytes, header.type);
    // Readers report damage by leaving both buffers empty. An ETC1 image has no `rgba` either, so
    // testing that alone would reject it.
    if (pixels.rgba.empty() && pixels.etc1.empty()) {
        log::error("Image %s is damaged", name.c_str());
        return nullptr;
    }
    Ref<Image> image = adopt(new Image(pixels.width, pixels.height, std::move(pixels.rgba)));
    image->m_etc1 = std::move(pixels.etc1);
    return image;
}

Size foreignPicture::sizeOf(const std::string& bytes) {
    const Header header = headerOf(bytes);
    return {static_cast<float>(header.width), static_cast<float>(header.height)};
}

Size Image::sizeOfLarge(const std::string& bytes) {
    const std::string end("IEND\xae\x42\x60\x82");
    const Header header = headerOf(bytes);
    const bool isWhole = header.type == png && endsWith(bytes, end) && std::min(header.width, header.height) > 0;
    // The side limit is tested before the product, which therefore cannot overflow. 128 x 128 is
    // still small, while 129 x 128 = 16512 pixels counts as large.
    if (!isWhole || std::max(header.width, header.height) > largestSide || header.width * header.height <= quicklyDecoded) return {};
    return foreignPicture::sizeOf(bytes);
}

Image* Image::createWithData(const std::string& bytes, const std::string& name) { return handOver(decode(bytes, name)); }

Ref<Image> Image::load(const std::string& path) {
    const std::string bytes = read(path);
    return bytes.empty() ? nullptr : load(path, bytes);
}

std::string Image::read(const std::string& path) {
    std::string bytes;
    if (!Files::shared()->read(path, bytes) || bytes.empty()) log::error("Image %s cannot be read", path.c_str());
    return bytes;
}

// The opacity image is loaded by the same function, so "a_alpha.pkm" in turn looks for
// "a_alpha_alpha.pkm"; the recursion ends at the first file that does not exist.
Ref<Image> Image::load(const std::string& path, const std::string& bytes) {
    Ref<Image> image = decode(bytes, path);
    const std::string alpha = alphaPathOf(path);
    if (!image || alpha.empty() || !Files::shared()->isFileExist(alpha)) return image;
    image->m_alpha = load(alpha);
    // An opacity file that exists but cannot be loaded fails the whole image, rather than
    // returning it without its opacity.
    return image->m_alpha ? image : nullptr;
}

std::string Image::alphaPathOf(const std::string& path) {
    const std::string ending = ".pkm";
    return endsWith(path, ending) ? path.substr(0, path.size() - ending.size()) + "_alpha" + ending : "";
}

// The first call on an ETC1 image fills `m_pixels` without a lock, so it must not run on two
// threads at once.
const std::vector<std::uint8_t>& Image::getPixels() const {
    if (m_pixels.empty()) m_pixels = etc1::decode(m_etc1, m_width, m_height);
    return m_pixels;
}

Image* Image::createWithFile(const std::string& path) { return handOver(load(path)); }

Image* Image::createWithPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    // The sides are checked and widened before they are multiplied, so a negative or huge size
    // cannot wrap around to a matching number.
    if (width < 1 || height < 1 || rgba.size() != static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4) return nullptr;
    return handOver(adopt(new Image(width, height, std::move(rgba))));
}

// Cairo's ARGB32 is premultiplied like `Image`, so only the channels change places; cairo divides
// by alpha when it writes the PNG. A separate opacity image is not included.
bool Image::saveToFile(const std::string& path) const {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, m_width, m_height);
    for (int y = 0; y < m_height; ++y) {
        auto* row = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface) + cairo_image_surface_get_stride(surface) * y);
        const std::uint8_t* from = getPixels().data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(m_width) * 4;
        for (int x = 0; x < m_width; ++x, from += 4)
            row[x] = static_cast<std::uint32_t>(from[3]) << 24 | static_cast<std::uint32_t>(from[0]) << 16 |
                     static_cast<std::uint32_t>(from[1]) << 8 | from[2];
    }
    cairo_surface_mark_dirty(surface);
    std::string bytes;
    const auto append = [](void* target, const unsigned char* data, unsigned count) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(data), count);
        return CAIRO_STATUS_SUCCESS;
    };
    const bool written = cairo_surface_write_to_png_stream(surface, append, &bytes) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(surface);
    // The file is written only after the encoding in memory succeeded, so a failed encoding leaves
    // an existing file untouched.
    return written && Files::shared()->write(std::filesystem::absolute(path).string(), bytes);
}

}
