#include "engine/picture/Texture.h"

namespace engine {

Texture* Texture::createWithImage(Image* image) {
    if (!image) return nullptr;
    auto* texture = new Texture;
    texture->m_image = image;
    texture->m_width = image->getWidth();
    texture->m_height = image->getHeight();
    texture->autorelease();
    return texture;
}

Texture::~Texture() = default;
void Texture::setSmooth(bool smooth) { m_smooth = smooth; }
void Texture::setRepeat(bool repeat) { m_repeat = repeat; }
unsigned Texture::getName() { return m_name; }

}
