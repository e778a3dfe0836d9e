#pragma once

// Sprites that are drawn by a shader of their own. All creators give null for a missing frame.

#include <string>

#include "Classes/engine.h"

namespace game {

/// Shows its picture in grey, whatever colour it is given.
class CCGraySprite : public Sprite {
public:
    static CCGraySprite* createWithSpriteFrame(SpriteFrame* frame);
    static CCGraySprite* createWithSpriteFrameName(const std::string& name);
};

/// Shows its picture tinted, and with another saturation, contrast and brightness.
class FilterSprite : public Sprite {
public:
    static FilterSprite* createWithSpriteFrameName(const std::string& name);
    /// Brightness 0, contrast 1 and saturation 1 change nothing.
    void setParam(Color3 color, float brightness, float contrast, float saturation);
};

/// A flag that waves from its left edge on.
class CCFlagWaveSprite : public Sprite {
public:
    static CCFlagWaveSprite* create(SpriteFrame* frame);
    void draw(Renderer& renderer) override;

private:
    void makeWave(SpriteFrame* frame);
};

}
