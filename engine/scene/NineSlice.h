#pragma once

#include <string>

#include "engine/scene/Sprite.h"

namespace engine {

/// A picture that grows in its middle and keeps its edges: panels, buttons, progress bars.
///
/// Preferred size and content size both re-slice; below the sum of the edges these shrink, down to nothing at 0.
class NineSlice : public Node {
public:
    static NineSlice* create();
    static NineSlice* createWithSpriteFrame(SpriteFrame* frame);
    static NineSlice* createWithSpriteFrame(SpriteFrame* frame, Rect capInsets);
    static NineSlice* createWithSpriteFrameName(const std::string& name);
    static NineSlice* createWithSpriteFrameName(const std::string& name, Rect capInsets);

    NineSlice();
    /// Keeps the size that was set.
    void setSpriteFrame(SpriteFrame* frame);
    SpriteFrame* getSpriteFrame() const { return m_frame; }
    /// The middle, in points of the frame from its upper left corner; an empty one takes the middle third.
    void setCapInsets(Rect insets);
    /// A single inset takes the place of that side's share in the middle.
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
    /// The frame's own size.
    Size getOriginalSize() const;
    void setShader(Shader* shader) { m_shader = shader; }
    Shader* getShader() const { return m_shader; }
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    void draw(Renderer& renderer) override;

private:
    Ref<SpriteFrame> m_frame;
    Ref<Shader> m_shader;
    Rect m_insets;
    float m_left = -1, m_top = -1, m_right = -1, m_bottom = -1;  // below 0: as the middle says
    BlendFunc m_blend;
};

}
