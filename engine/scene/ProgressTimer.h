#pragma once

#include "engine/scene/Sprite.h"

namespace engine {

/// Shows a share of a sprite: as a bar that grows from a side, or as a pie that opens clockwise from above.
class ProgressTimer : public Node {
public:
    enum class Type { Radial, Bar };
    static ProgressTimer* create(Sprite* sprite);
    void setType(Type type) { m_type = type; }
    Type getType() const { return m_type; }
    /// 0 to 100.
    void setPercentage(float percentage);
    float getPercentage() const { return m_percentage; }
    /// Where it starts from, 0 to 1 in each direction; for a pie, its centre.
    void setMidpoint(Point midpoint) { m_midpoint = midpoint; }
    /// Bars: (1, 0) grows in x alone, (0, 1) in y alone.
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
