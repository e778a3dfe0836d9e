#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Sprite that plays an animation `loop` times. The frames are NAME0.png, NAME1.png and so on. Afterwards, the sprite can remove itself and
/// call a function. Unused in the game.
class SpriteSheetAni : public Sprite {
public:
    /// Creates the sprite with the frames 0 to `totalFrames`, or only with those before the first missing frame. Each frame lasts 0.3 ×
    /// `delayPerUnit` seconds.
    static SpriteSheetAni* create(const std::string& name, int loop, bool endRemove, int type, float delayPerUnit, int totalFrames);
    void onExit() override;

    void play(float delay = 0);
    /// Sets a method that is called after the animation. The target is not kept alive.
    template <class T>
    void setCallback(T* target, void (T::*method)()) {
        m_completed = Callback::createWeak(target, method);
    }
    /// Replaces the frames of the animation.
    void setAF(const Array* frames);
    int getType() const { return m_type; }

private:
    void createAnimation(const std::string& name, int totalFrames);
    void onAnimationEnd();

    CCSafeObject<Animation> m_animation;
    CCSafeObject<Callback> m_completed;
    float m_delayPerUnit = 0;
    int m_loop = 1, m_type = 0;
    bool m_endRemove = false;
};

}
