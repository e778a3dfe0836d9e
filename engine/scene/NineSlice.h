#pragma once

#include <string>

#include "engine/scene/Sprite.h"

namespace engine {

/// Image that is stretched in its middle and keeps its edges, for panels, buttons and progress bars.
///
/// Preferred size and content size are the same. If the edges do not fit into the image or the node, they shrink.
class NineSlice : public Node {
public:
    static NineSlice* create();
    static NineSlice* createWithSpriteFrame(SpriteFrame* frame);
    static NineSlice* createWithSpriteFrame(SpriteFrame* frame, Rect capInsets);
    static NineSlice* createWithSpriteFrameName(const std::string& name);
    static NineSlice* createWithSpriteFrameName(const std::string& name, Rect capInsets);

    NineSlice();
    /// Replaces the image, but keeps the size. The first image also sets the size, if none was set before.
    void setSpriteFrame(SpriteFrame* frame);
    SpriteFrame* getSpriteFrame() const { return m_frame; }
    /// Sets the stretched middle part, in points of the frame from its upper left corner. An empty rectangle stands for the middle third.
    void setCapInsets(Rect insets);
    /// Sets the size of a single edge, which otherwise follows from `setCapInsets`.
    void setInsetLeft(float inset) { m_left = inset; }
    void setInsetTop(float inset) { m_top = inset; }
    void setInsetRight(float inset) { m_right = inset; }
    void setInsetBottom(float inset) { m_bottom = inset; }
    float getInsetLeft() const;
    float getInsetTop() const;
    float getInsetRight() const;
    float getInsetBottom() const;
    void setPreferredSize(Size size) { setContentSize(size); }
    Size getPreferredSize() const { return getContentSize(); }
    /// Returns the size of the frame.
    Size getOriginalSize() const;
    void setShader(Shader* shader) { m_shader = shader; }
    Shader* getShader() const { return m_shader; }
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    void draw(Renderer& renderer) override;

private:
    Ref<SpriteFrame> m_frame;
    Ref<Shader> m_shader;
    Rect m_insets;
    float m_left = -1, m_top = -1, m_right = -1, m_bottom = -1;  // sizes of the edges; a negative size follows from `m_insets`
    BlendFunc m_blend;
};

}
