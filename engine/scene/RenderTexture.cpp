#include "engine/scene/RenderTexture.h"

namespace engine {

RenderTexture* RenderTexture::create(int, int) {
    auto* node = initialised(new RenderTexture);
    node->m_sprite = Sprite::create();
    return node;
}

RenderTexture::~RenderTexture() = default;
void RenderTexture::begin() {}
void RenderTexture::beginWithClear(float, float, float, float) {}
void RenderTexture::end() {}
void RenderTexture::clear(float, float, float, float) {}
void RenderTexture::drawNode(Node*) {}
Image* RenderTexture::newImage() { return nullptr; }
void RenderTexture::visit(Renderer& renderer) { Node::visit(renderer); }

}
