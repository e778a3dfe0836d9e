#pragma once

#include "engine/scene/Sprite.h"

namespace engine {

/// Node with an image into which other nodes can be drawn. A sprite shows the image, centred at the position of the RenderTexture; it is
/// not one of its children. The image is lost together with the OpenGL context.
class RenderTexture : public Node {
public:
    static RenderTexture* create(int width, int height);
    ~RenderTexture() override;
    /// Redirects drawing to the image until `end` is called. Call `visit` of the nodes to draw in between.
    void begin();
    void beginWithClear(float r, float g, float b, float a);
    void end();
    void clear(float r, float g, float b, float a);
    /// Draws a node into the image, at its position in its parent's space.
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
