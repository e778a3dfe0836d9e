#pragma once

#include <string>

#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

/// Node that shows an image. An empty sprite still draws its children.
class Sprite : public Node {
public:
    static Sprite* create();
    /// Loads an image file; returns null if it cannot be read.
    static Sprite* create(const std::string& path);
    static Sprite* createWithSpriteFrame(SpriteFrame* frame);
    /// Creates a sprite that shows the frame of this name, or a white image if the name is unknown.
    static Sprite* createWithSpriteFrameName(const std::string& name);
    static Sprite* createWithTexture(Texture* texture);
    static Sprite* createWithTexture(Texture* texture, Rect rect);

    Sprite();
    bool init() override;
    /// An existing sprite may be initialised again, to change its image.
    virtual bool initWithSpriteFrame(SpriteFrame* frame);
    virtual bool initWithTexture(Texture* texture, Rect rect);
    bool initWithTexture(Texture* texture);
    bool initWithFile(const std::string& path);

    /// Shows the frame, and gives the sprite the size of the frame. Null removes the image.
    virtual void setSpriteFrame(SpriteFrame* frame);
    /// Another name of `setSpriteFrame`.
    void setDisplayFrame(SpriteFrame* frame) { setSpriteFrame(frame); }
    /// Returns the frame. Creates one if the sprite was given a texture instead of a frame. Null if the sprite is empty.
    SpriteFrame* getSpriteFrame() const;
    /// Replaces the texture, but keeps the texture rectangle.
    void setTexture(Texture* texture);
    Texture* getTexture() const { return m_texture; }
    /// Sets the shown part, in pixels of the texture. It may extend beyond the texture if that repeats.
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
    /// Sets the shader. With null, the sprite is drawn with the shader of its batch, or else with `Shader::normal`.
    void setShader(Shader* shader) { m_shader = shader; }
    Shader* getShader() const { return m_shader; }

    void draw(Renderer& renderer) override;
    /// Returns the vertices in the sprite's own space, with its displayed colour.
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

/// Parent that keeps many sprites together in the draw order. It takes any number of sprites, with any texture. It does not make drawing
/// faster, because the renderer joins draw calls in any case. Sprites without their own blend function or shader use those of the batch.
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
