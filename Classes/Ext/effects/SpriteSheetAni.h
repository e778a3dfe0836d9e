#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Sprite that plays an animation. Unused in the game.
class SpriteSheetAni : public Sprite {
public:
    static SpriteSheetAni* create(const std::string& name, int loop, bool endRemove, int type, float delayPerUnit, int totalFrames);
    void onExit() override;

    void play(float delay = 0);
    /// The target is not kept alive.
    template <class T>
    void setCallback(T* target, void (T::*method)()) {
        m_completed = Callback::createWeak(target, method);
    }
    /// Replaces the frames.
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
