/*
 * Redirects the director's renderer to a texture between begin and end, and shows that texture
 * through a sprite. Every begin needs an end; clear, drawNode and newImage bring their own pair.
 * Because the sprite is held by reference and not as a child, visiting, entering, exiting and
 * cleanup are passed on to it by hand.
 */
#include "engine/scene/RenderTexture.h"

#include "engine/run/Director.h"

namespace engine {

namespace {
Renderer& renderer() { return *Director::getInstance()->getRenderer(); }
}

RenderTexture* RenderTexture::create(int width, int height) {
    auto* node = initialised(new RenderTexture);
    node->m_target = Texture::createEmpty(width, height);
    node->m_sprite = Sprite::createWithTexture(node->m_target);
    return node;
}

RenderTexture::~RenderTexture() = default;

void RenderTexture::begin() { renderer().beginTexture(m_target, m_target->getContentSize()); }

void RenderTexture::beginWithClear(float r, float g, float b, float a) {
    begin();
    renderer().clear({r, g, b, a});
}

void RenderTexture::end() { renderer().endTexture(); }

void RenderTexture::clear(float r, float g, float b, float a) {
    beginWithClear(r, g, b, a);
    end();
}

void RenderTexture::drawNode(Node* node) {
    begin();
    node->visit(renderer());
    end();
}

Image* RenderTexture::newImage() {
    // The pixels are read before end, while the texture is still the target.
    begin();
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels = renderer().readPixels(width, height);
    end();
    return Image::createWithPixels(width, height, std::move(pixels));
}

void RenderTexture::visit(Renderer& renderer) {
    if (!isVisible()) return;
    // Only the sprite is drawn inside this push; it is undone before Node::visit, so the sprite
    // lies beneath the children.
    renderer.push(nodeToParentTransform());
    m_sprite->visit(renderer);
    renderer.pop();
    Node::visit(renderer);
}

// The sprite is not a child, but must enter and exit with this node so that its actions run

void RenderTexture::onEnter() {
    Node::onEnter();
    m_sprite->onEnter();
}

void RenderTexture::onExit() {
    m_sprite->onExit();
    Node::onExit();
}

void RenderTexture::cleanup() {
    m_sprite->cleanup();
    Node::cleanup();
}

}
