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

/// Sprite that can change the tint, brightness, contrast and saturation of its image. Unused in the game.
class FilterSprite : public Sprite {
public:
    static FilterSprite* createWithSpriteFrameName(const std::string& name);
    /// Sets the tint and the strength of each filter. With brightness 0, contrast 1 and saturation 1, only the tint has an effect.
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
