#include "engine/scene/Sprite.h"

namespace engine {

Sprite* Sprite::create() { return initialised(new Sprite); }

Sprite* Sprite::create(const std::string& path) {
    Texture* texture = TextureCache::shared()->addImage(path);
    return texture ? createWithTexture(texture) : nullptr;
}

Sprite* Sprite::createWithSpriteFrame(SpriteFrame* frame) {
    Sprite* sprite = create();
    sprite->initWithSpriteFrame(frame);
    return sprite;
}

Sprite* Sprite::createWithSpriteFrameName(const std::string& name) {
    SpriteFrame* frame = FrameCache::shared()->frameByName(name);
    return createWithSpriteFrame(frame ? frame : FrameCache::shared()->whiteFrame());
}

Sprite* Sprite::createWithTexture(Texture* texture) {
    return createWithTexture(texture, texture ? Rect({}, texture->getContentSize()) : Rect());
}

Sprite* Sprite::createWithTexture(Texture* texture, Rect rect) {
    Sprite* sprite = create();
    sprite->initWithTexture(texture, rect);
    return sprite;
}

Sprite::Sprite() {
    setAnchorPoint(Point(0.5f, 0.5f));
    setCascade(true);
}

bool Sprite::init() { return Node::init(); }

bool Sprite::initWithSpriteFrame(SpriteFrame* frame) {
    setSpriteFrame(frame);
    return true;
}

bool Sprite::initWithTexture(Texture* texture) { return initWithTexture(texture, texture ? Rect({}, texture->getContentSize()) : Rect()); }

bool Sprite::initWithTexture(Texture* texture, Rect rect) {
    setTexture(texture);
    setTextureRect(rect);
    return true;
}

bool Sprite::initWithFile(const std::string& path) {
    Texture* texture = TextureCache::shared()->addImage(path);
    return texture && initWithTexture(texture);
}

void Sprite::setSpriteFrame(SpriteFrame* frame) {
    m_frame = frame;
    m_texture = frame ? frame->getTexture() : nullptr;
    m_rect = frame ? frame->getRect() : Rect();
    m_offset = frame ? frame->getOffset() : Point();
    m_rotated = frame && frame->isRotated();
    m_quadReady = false;
    setContentSize(frame ? frame->getOriginalSize() : Size());
}

void Sprite::setTexture(Texture* texture) {
    m_texture = texture;
    m_quadReady = false;
}

void Sprite::setTextureRect(Rect rect, Size size) {
    m_frame = nullptr;
    m_rect = rect;
    m_offset = {};
    m_rotated = false;
    m_quadReady = false;
    setContentSize(size);
}

void Sprite::draw(Renderer& renderer) {
    if (m_texture && getDisplayedOpacity() > 0) renderer.draw(getQuad(), m_texture, m_blend, m_shader);
}

const Quad& Sprite::getQuad() {
    if (!m_quadReady) buildQuad();
    return m_quad;
}

void Sprite::buildQuad() { m_quadReady = true; }

SpriteBatch* SpriteBatch::createWithTexture(Texture* texture, unsigned) {
    auto* batch = initialised(new SpriteBatch);
    batch->m_texture = texture;
    return batch;
}

SpriteBatch* SpriteBatch::create(const std::string& path, unsigned) { return createWithTexture(TextureCache::shared()->addImage(path)); }

}
