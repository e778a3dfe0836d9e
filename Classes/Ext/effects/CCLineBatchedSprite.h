#pragma once

// Lines that show the routes of marches on the world map. Their pattern moves from the start to the end.

#include <cfloat>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Section of a line. Repeats the line's image along its length, and moves this pattern.
class CCLineBatchedSpriteCell : public Sprite {
public:
    static CCLineBatchedSpriteCell* create(float speed, float halfWidth, Rect rect);
    void onEnter() override;
    void update(float seconds) override;
    void setSpeed(float speed) { m_speed = speed; }

private:
    float m_phase = 0, m_speed = 0, m_halfWidth = 0;
};

/// A line, made of cells. The line draws nothing itself: its cells cover its length and take its colour.
class CCLineBatchedSprite : public Sprite {
public:
    /// Special value for `thickness` and `speed`: the line is as thick as its image, and its pattern does not move.
    static constexpr float notGiven = FLT_MIN;

    /// Creates a line whose pattern moves by 2 × `speed` pixels per second. Returns null if the image is missing.
    static CCLineBatchedSprite* create(Point start, Point end, float thickness, float speed, const std::string& picture);
    void changeUpdatingSpeed(float speed);

private:
    void addCells(const SpriteFrame* frame, int length);
    float m_speed = 0;
};

/// Parent node of all lines with the same image, so that they are drawn in one call.
class CCLineBatchedLayer : public SpriteBatch {
public:
    /// Creates the parent node for lines with this image. Returns null if the image is missing.
    static CCLineBatchedLayer* create(const std::string& picture);
};

}
