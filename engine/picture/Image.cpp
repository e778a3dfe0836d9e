#include "engine/picture/Texture.h"

namespace engine {

Image* Image::createWithFile(const std::string&) { return nullptr; }
Image* Image::createWithData(const std::string&, const std::string&) { return nullptr; }

Image* Image::createWithPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    auto* image = new Image;
    image->m_width = width;
    image->m_height = height;
    image->m_pixels = std::move(rgba);
    image->autorelease();
    return image;
}

bool Image::saveToFile(const std::string&) const { return false; }

}
