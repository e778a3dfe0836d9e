#include "engine/picture/Texture.h"

namespace engine {

TextureCache* TextureCache::shared() {
    static auto* cache = new TextureCache;
    return cache;
}

Texture* TextureCache::addImage(const std::string& path) {
    if (Texture* known = textureForKey(path)) return known;
    return addImage(Image::createWithFile(path), path);
}

void TextureCache::addImageAsync(const std::string& path, std::function<void(Texture*)> done) { done(addImage(path)); }

Texture* TextureCache::addImage(Image* image, const std::string& key) {
    if (!image) return nullptr;
    Texture* texture = Texture::createWithImage(image);
    texture->m_key = key;
    m_textures[key] = texture;
    return texture;
}

Texture* TextureCache::textureForKey(const std::string& key) const {
    auto found = m_textures.find(key);
    return found == m_textures.end() ? nullptr : found->second.get();
}

void TextureCache::removeTextureForKey(const std::string& key) { m_textures.erase(key); }

void TextureCache::removeUnusedTextures() {
    for (auto it = m_textures.begin(); it != m_textures.end();) it = it->second->retainCount() == 1 ? m_textures.erase(it) : std::next(it);
}

void TextureCache::removeAllTextures() { m_textures.clear(); }

void TextureCache::reloadAllTextures() {
    for (auto& entry : m_textures) entry.second->contextLost();
}

Texture* TextureCache::whiteTexture() {
    static const std::string key = "white";
    if (Texture* known = textureForKey(key)) return known;
    return addImage(Image::createWithPixels(2, 2, std::vector<std::uint8_t>(16, 255)), key);
}

}
