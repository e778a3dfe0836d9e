/*
 * Turns a texture or a sprite frame into a quad for the renderer. The setters store rectangle,
 * offset and size and only mark the quad as outdated; getQuad rebuilds it when it is next needed.
 * A sprite set from a frame keeps that frame, while setting a texture or rectangle drops it, after
 * which getSpriteFrame builds a new one from the stored values. The batch lends its blend function
 * and shader to what is visited inside it.
 */
#include "engine/scene/Sprite.h"

#include "engine/device/Log.h"
#include "engine/render/Quads.h"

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
    // An empty name also gets the white frame, but without a warning.
    if (!frame && !name.empty()) log::warning("missing picture %s", name.c_str());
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

SpriteFrame* Sprite::getSpriteFrame() const {
    if (m_frame || !m_texture) return m_frame;
    return SpriteFrame::create(m_texture, m_rect, m_rotated, m_offset, m_originalSize);
}

void Sprite::setSpriteFrame(SpriteFrame* frame) {
    m_frame = frame;
    m_texture = frame ? frame->getTexture() : nullptr;
    m_rect = frame ? frame->getRect() : Rect();
    m_offset = frame ? frame->getOffset() : Point();
    m_rotated = frame && frame->isRotated();
    m_quadReady = false;
    m_originalSize = frame ? frame->getOriginalSize() : Size();
    setContentSize(m_originalSize);
}

void Sprite::setTexture(Texture* texture) {
    m_texture = texture;
    m_frame = nullptr;
    m_quadReady = false;
}

void Sprite::setTextureRect(Rect rect, Size size) {
    m_frame = nullptr;
    m_rect = rect;
    m_offset = {};
    m_originalSize = size;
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

void Sprite::buildQuad() {
    // The flag is set even without a texture. This does no harm, because setTexture and
    // setSpriteFrame clear it again.
    m_quadReady = true;
    if (!m_texture) return;
    const Point offset(m_flipX ? -m_offset.x : m_offset.x, m_flipY ? -m_offset.y : m_offset.y);
    // Centres the rectangle within the original size, then moves it by the offset. An original
    // width of 100, a rectangle width of 60 and an offset of 5 give a rim of 40 and a left edge at
    // 25; flipped in x, the left edge is at 15.
    const Size rim = m_originalSize - m_rect.size;
    const Rect place({rim.width / 2 + offset.x, rim.height / 2 + offset.y}, m_rect.size);
    m_quad = texturedQuad(*m_texture, m_rect, m_rotated, place, premultiplied(getDisplayedColor(), getDisplayedOpacity()));
    const auto swap = [this](int a, int b) {
        std::swap(m_quad[a].u, m_quad[b].u);
        std::swap(m_quad[a].v, m_quad[b].v);
    };
    // A flip exchanges only texture coordinates, so the corners stay in place: 0 and 1 trade with
    // 2 and 3 for x, 0 and 2 with 1 and 3 for y.
    if (m_flipX) swap(0, 2), swap(1, 3);
    if (m_flipY) swap(0, 1), swap(2, 3);
}

SpriteBatch* SpriteBatch::createWithTexture(Texture* texture, unsigned) {
    auto* batch = initialised(new SpriteBatch);
    batch->m_texture = texture;
    return batch;
}

void SpriteBatch::visit(Renderer& renderer) {
    renderer.pushStyle(m_blend, m_shader);
    Node::visit(renderer);
    renderer.popStyle();
}

}
