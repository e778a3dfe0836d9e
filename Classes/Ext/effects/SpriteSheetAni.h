#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Plays the frames of a name, numbered from 0, so many times, and can then remove itself and call back.
class SpriteSheetAni : public Sprite {
public:
    /// The frames end at the first that is missing, or with the number `totalFrames`. Each lasts 0.3 units.
    static SpriteSheetAni* create(const std::string& name, int loop, bool endRemove, int type, float delayPerUnit, int totalFrames);
    void onExit() override;

    void play(float delay = 0);
    /// The target is not kept alive.
    template <class T>
    void setCallback(T* target, void (T::*method)()) {
        m_completed = Callback::createWeak(target, method);
    }
    /// These sprite frames in place of the numbered ones.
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
