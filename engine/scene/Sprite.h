#pragma once

#include <string>

#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

/// A picture in the scene. An empty one draws nothing, while its children do.
class Sprite : public Node {
public:
    static Sprite* create();
    /// From a picture file; null when it cannot be read.
    static Sprite* create(const std::string& path);
    static Sprite* createWithSpriteFrame(SpriteFrame* frame);
    /// The white frame stands in for an unknown name.
    static Sprite* createWithSpriteFrameName(const std::string& name);
    static Sprite* createWithTexture(Texture* texture);
    static Sprite* createWithTexture(Texture* texture, Rect rect);

    Sprite();
    bool init() override;
    /// All of them may be called again on a living sprite.
    virtual bool initWithSpriteFrame(SpriteFrame* frame);
    virtual bool initWithTexture(Texture* texture, Rect rect);
    bool initWithTexture(Texture* texture);
    bool initWithFile(const std::string& path);

    /// Takes the frame's size. A null frame empties the sprite.
    virtual void setSpriteFrame(SpriteFrame* frame);
    /// Another name of `setSpriteFrame`.
    void setDisplayFrame(SpriteFrame* frame) { setSpriteFrame(frame); }
    /// Made on the spot for a sprite that shows a part of a texture; null for an empty one.
    SpriteFrame* getSpriteFrame() const;
    /// Keeps the texture rectangle.
    void setTexture(Texture* texture);
    Texture* getTexture() const { return m_texture; }
    /// In pixels of the texture; may pass its edges when the texture repeats.
    void setTextureRect(Rect rect) { setTextureRect(rect, rect.size); }
    void setTextureRect(Rect rect, Size size);
    Rect getTextureRect() const { return m_rect; }
    void setFlipX(bool flip) {
        m_flipX = flip;
        m_quadReady = false;
    }
    void setFlipY(bool flip) {
        m_flipY = flip;
        m_quadReady = false;
    }
    bool isFlipX() const { return m_flipX; }
    bool isFlipY() const { return m_flipY; }
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    BlendFunc getBlendFunc() const { return m_blend; }
    /// Null for the plain one.
    void setShader(Shader* shader) { m_shader = shader; }
    Shader* getShader() const { return m_shader; }

    void draw(Renderer& renderer) override;
    /// Corners in the sprite's own space, with its displayed colour.
    const Quad& getQuad();

protected:
    void displayedColorChanged() override { m_quadReady = false; }

private:
    void buildQuad();
    Ref<SpriteFrame> m_frame;
    Ref<Texture> m_texture;
    Ref<Shader> m_shader;
    Rect m_rect;
    Point m_offset;
    Size m_originalSize;
    Quad m_quad{};
    BlendFunc m_blend;
    bool m_rotated = false, m_flipX = false, m_flipY = false, m_quadReady = false;
};

/// A place in the draw order for many sprites: it grows, and takes any texture. Neighbours of equal state are
/// drawn in one call wherever they stand, so this only groups. Its blend function and shader serve sprites without their own.
class SpriteBatch : public Node {
public:
    static SpriteBatch* createWithTexture(Texture* texture, unsigned capacity = 29);
    Texture* getTexture() const { return m_texture; }
    void setTexture(Texture* texture) { m_texture = texture; }
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    BlendFunc getBlendFunc() const { return m_blend; }
    void setShader(Shader* shader) { m_shader = shader; }
    Shader* getShader() const { return m_shader; }
    void visit(Renderer& renderer) override;

private:
    Ref<Texture> m_texture;
    Ref<Shader> m_shader;
    BlendFunc m_blend;
};

}
