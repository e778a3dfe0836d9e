#pragma once

#include "Classes/engine.h"

namespace game {

/// A sprite of which only a share is drawn, growing in one direction.
class CCClipSprite : public Sprite {
public:
    enum class Direction { Right, Left, Up, Down };
    static CCClipSprite* create(SpriteFrame* frame, Direction direction);
    /// From 0, nothing, to 1, all.
    void setProgress(float share);
    float getProgress() const { return m_progress; }
    void draw(Renderer& renderer) override;

private:
    Direction m_direction = Direction::Right;
    float m_progress = 1;
};

/// Lets a CCClipSprite appear, from nothing to all.
class CCProgressAppear : public IntervalAction {
public:
    static CCProgressAppear* create(float duration);
    void progress(float share) override;
    Action* clone() const override { return create(m_duration); }

private:
    explicit CCProgressAppear(float duration) : IntervalAction(duration) {}
};

}
