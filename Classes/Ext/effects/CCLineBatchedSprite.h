#pragma once

// The ways of marches: lines whose pattern flows from the start to the end.

#include <cfloat>
#include <string>

#include "Classes/engine.h"

namespace game {

/// A piece of a line, which repeats the picture along its length and moves it on.
class CCLineBatchedSpriteCell : public Sprite {
public:
    static CCLineBatchedSpriteCell* create(float speed, float halfWidth, Rect rect);
    void onEnter() override;
    void update(float seconds) override;
    void setSpeed(float speed) { m_speed = speed; }

private:
    float m_phase = 0, m_speed = 0, m_halfWidth = 0;
};

/// One line. It shows nothing itself: cells cover its length, and take its colour.
class CCLineBatchedSprite : public Sprite {
public:
    /// As thickness: that of the picture. As speed: standing still.
    static constexpr float notGiven = FLT_MIN;

    /// The pattern moves by twice the speed in pixels a second. Null when the picture is missing.
    static CCLineBatchedSprite* create(Point start, Point end, float thickness, float speed, const std::string& picture);
    void changeUpdatingSpeed(float speed);

private:
    void addCells(const SpriteFrame* frame, int length);
    float m_speed = 0;
};

/// Holds the lines of one picture, so that they are drawn in one call. They are its children.
class CCLineBatchedLayer : public SpriteBatch {
public:
    /// Null when the picture is missing.
    static CCLineBatchedLayer* create(const std::string& picture);
};

}
