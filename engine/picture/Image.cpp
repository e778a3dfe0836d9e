#include <SDL2/SDL_image.h>
#include <cairo.h>

#include <cstring>
#include <filesystem>
#include <mutex>

#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/picture/Texture.h"

namespace engine {

namespace {

constexpr int largestSide = 8192;

struct Header {
    const char* type = nullptr;
    int width = 0, height = 0;
};

int number(const std::string& bytes, std::size_t at, int count, bool littleEnd = false) {
    unsigned value = 0;
    for (int i = 0; i < count; ++i) {
        const std::size_t place = at + static_cast<std::size_t>(littleEnd ? count - 1 - i : i);
        value = value << 8 | (place < bytes.size() ? static_cast<unsigned char>(bytes[place]) : 0);
    }
    return static_cast<int>(std::min(value, 0x7fffffffu));
}

Header jpegHeader(const std::string& bytes) {
    for (std::size_t at = 2; at + 9 < bytes.size();) {
        const int marker = number(bytes, at, 2);
        if (marker >> 8 != 0xff) break;
        const bool frame = marker >= 0xffc0 && marker <= 0xffcf && marker != 0xffc4 && marker != 0xffc8 && marker != 0xffcc;
        if (frame) return {"JPG", number(bytes, at + 7, 2), number(bytes, at + 5, 2)};
        at += marker == 0xffff ? 1 : 2 + static_cast<std::size_t>(std::max(2, number(bytes, at + 2, 2)));
    }
    return {};
}

Header webpHeader(const std::string& bytes) {
    if (bytes.compare(12, 4, "VP8X") == 0) return {"WEBP", 1 + number(bytes, 24, 3, true), 1 + number(bytes, 27, 3, true)};
    if (bytes.compare(12, 4, "VP8L") == 0) {
        const int sizes = number(bytes, 21, 4, true);
        return {"WEBP", 1 + (sizes & 0x3fff), 1 + (sizes >> 14 & 0x3fff)};
    }
    return {"WEBP", number(bytes, 26, 2, true) & 0x3fff, number(bytes, 28, 2, true) & 0x3fff};
}

/// Read before decoding, which takes as much memory as a damaged header asks for.
Header headerOf(const std::string& bytes) {
    if (bytes.size() < 30) return {};
    if (bytes.compare(0, 8, "\x89PNG\r\n\x1a\n") == 0) return {"PNG", number(bytes, 16, 4), number(bytes, 20, 4)};
    if (bytes.compare(0, 2, "\xff\xd8") == 0) return jpegHeader(bytes);
    if (bytes.compare(0, 4, "RIFF") == 0 && bytes.compare(8, 4, "WEBP") == 0) return webpHeader(bytes);
    return {};
}

void premultiply(std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 0; i < rgba.size(); i += 4) {
        const unsigned alpha = rgba[i + 3];
        if (alpha == 255) continue;
        for (std::size_t c = i; c < i + 3; ++c) rgba[c] = static_cast<std::uint8_t>((rgba[c] * alpha + 127) / 255);
    }
}

std::vector<std::uint8_t> pixelsOf(SDL_Surface* surface) {
    std::vector<std::uint8_t> pixels;
    SDL_Surface* rgba = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0);
    if (!rgba) return pixels;
    const std::size_t row = static_cast<std::size_t>(rgba->w) * 4;
    pixels.resize(row * static_cast<std::size_t>(rgba->h));
    for (int y = 0; y < rgba->h; ++y)
        std::memcpy(pixels.data() + row * static_cast<std::size_t>(y), static_cast<const char*>(rgba->pixels) + rgba->pitch * y, row);
    SDL_FreeSurface(rgba);
    premultiply(pixels);
    return pixels;
}

Image* handOver(const Ref<Image>& image) {
    if (!image) return nullptr;
    image->retain();
    return static_cast<Image*>(image->autorelease());
}

}

Ref<Image> Image::decode(const std::string& bytes, const std::string& name) {
    static std::once_flag initialised;
    std::call_once(initialised, [] { IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP); });
    const Header header = headerOf(bytes);
    if (!header.type || header.width < 1 || header.height < 1) {
        log::error("Picture %s is damaged or no picture", name.c_str());
        return nullptr;
    }
    if (header.width > largestSide || header.height > largestSide) {
        log::error("Picture %s is too large: %d x %d", name.c_str(), header.width, header.height);
        return nullptr;
    }
    SDL_Surface* surface = IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, header.type);
    std::vector<std::uint8_t> pixels = surface ? pixelsOf(surface) : std::vector<std::uint8_t>();
    const int width = surface ? surface->w : 0, height = surface ? surface->h : 0;
    SDL_FreeSurface(surface);
    if (pixels.empty()) {
        log::error("Picture %s is damaged: %s", name.c_str(), SDL_GetError());
        return nullptr;
    }
    return adopt(new Image(width, height, std::move(pixels)));
}

Image* Image::createWithData(const std::string& bytes, const std::string& name) { return handOver(decode(bytes, name)); }

Ref<Image> Image::load(const std::string& path) {
    std::string bytes;
    if (Files::shared()->read(path, bytes)) return decode(bytes, path);
    log::error("Picture %s cannot be read", path.c_str());
    return nullptr;
}

Image* Image::createWithFile(const std::string& path) { return handOver(load(path)); }

Image* Image::createWithPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    if (width < 1 || height < 1 || rgba.size() != static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4) return nullptr;
    return handOver(adopt(new Image(width, height, std::move(rgba))));
}

bool Image::saveToFile(const std::string& path) const {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, m_width, m_height);
    for (int y = 0; y < m_height; ++y) {
        auto* row = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface) + cairo_image_surface_get_stride(surface) * y);
        const std::uint8_t* from = m_pixels.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(m_width) * 4;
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
    return written && Files::shared()->write(std::filesystem::absolute(path).string(), bytes);
}

}
