#pragma once

// Sprites with their own shaders. All `create` functions return null if the image is missing.

#include <string>

#include "Classes/engine.h"

namespace game {

/// Sprite that is drawn in shades of grey. Its colour has no effect.
class CCGraySprite : public Sprite {
public:
    static CCGraySprite* createWithSpriteFrame(SpriteFrame* frame);
    static CCGraySprite* createWithSpriteFrameName(const std::string& name);
};

/// Sprite with colour filters. Unused in the game.
class FilterSprite : public Sprite {
public:
    static FilterSprite* createWithSpriteFrameName(const std::string& name);
    void setParam(Color3 color, float brightness, float contrast, float saturation);
};

/// Sprite that shows a waving flag. The flag's left edge does not move.
class CCFlagWaveSprite : public Sprite {
public:
    static CCFlagWaveSprite* create(SpriteFrame* frame);
    void draw(Renderer& renderer) override;

private:
    void makeWave(SpriteFrame* frame);
};

}
