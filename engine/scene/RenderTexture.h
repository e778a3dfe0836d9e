#pragma once

#include "engine/scene/Sprite.h"

namespace engine {

/// A picture that nodes are drawn into. Its sprite shows it, with its middle at the node's place; removing the node's
/// children leaves the picture alone. What was drawn is lost with the drawing context.
class RenderTexture : public Node {
public:
    static RenderTexture* create(int width, int height);
    ~RenderTexture() override;
    /// Between `begin` and `end`, nodes draw into the picture by `visit`.
    void begin();
    void beginWithClear(float r, float g, float b, float a);
    void end();
    void clear(float r, float g, float b, float a);
    /// Draws the node as it stands in its parent's space.
    void drawNode(Node* node);
    Sprite* getSprite() const { return m_sprite; }
    Image* newImage();
    void visit(Renderer& renderer) override;
    void onEnter() override;
    void onExit() override;
    void cleanup() override;

private:
    Ref<Sprite> m_sprite;
    Ref<Texture> m_target;
};

}
