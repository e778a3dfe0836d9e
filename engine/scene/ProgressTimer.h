#pragma once

#include "engine/scene/Sprite.h"

namespace engine {

/// Shows a part of a sprite as progress: a bar that grows, or a pie that opens clockwise from the top.
class ProgressTimer : public Node {
public:
    enum class Type { Radial, Bar };
    static ProgressTimer* create(Sprite* sprite);
    void setType(Type type) { m_type = type; }
    Type getType() const { return m_type; }
    /// Sets the progress, from 0 to 100.
    void setPercentage(float percentage);
    float getPercentage() const { return m_percentage; }
    /// Sets the point where a bar starts, or the centre of a pie, from (0, 0) at the lower left to (1, 1).
    void setMidpoint(Point midpoint) { m_midpoint = midpoint; }
    /// Sets the directions in which a bar grows: (1, 0) for x, (0, 1) for y, (1, 1) for both.
    void setBarChangeRate(Point rate) { m_rate = rate; }
    Sprite* getSprite() const { return m_sprite; }
    void setSprite(Sprite* sprite);
    void draw(Renderer& renderer) override;

private:
    void drawBar(Renderer& renderer, const Quad& quad) const;
    void drawPie(Renderer& renderer, const Quad& quad) const;
    Ref<Sprite> m_sprite;
    Type m_type = Type::Radial;
    float m_percentage = 0;
    Point m_midpoint{0.5f, 0.5f};
    Point m_rate{1, 1};
};

}
