/*
 * Builds an animation from numbered images and plays it after an optional delay. `create` stores
 * the settings before it builds anything, because `setAF` reads the loop count and the delay from
 * them. At the end of the animation, the sprite can remove itself before the callback runs.
 */
#include "Classes/Ext/effects/SpriteSheetAni.h"

#include "Classes/Ext/CCLoadSprite.h"

namespace game {

namespace {
constexpr float unitsPerFrame = 0.3f;
}

SpriteSheetAni* SpriteSheetAni::create(const std::string& name, int loop, bool endRemove, int type, float delayPerUnit, int totalFrames) {
    SpriteSheetAni* sprite = initialised(new SpriteSheetAni);
    sprite->m_loop = loop;
    sprite->m_endRemove = endRemove;
    sprite->m_type = type;
    sprite->m_delayPerUnit = delayPerUnit;
    if (!name.empty()) sprite->createAnimation(name, totalFrames);
    return sprite;
}

void SpriteSheetAni::onExit() {
    stopAllActions();
    Sprite::onExit();
}

void SpriteSheetAni::createAnimation(const std::string& name, int totalFrames) {
    Array* frames = Array::create();
    // Numbers start at 0 and include `totalFrames`: 3 tries the images 0 to 3. The first missing
    // image ends the list.
    for (int number = 0; number <= totalFrames; ++number) {
        SpriteFrame* frame = CCLoadSprite::getSF(name + std::to_string(number) + ".png");
        if (!frame) break;
        frames->addObject(frame);
    }
    setAF(frames);
}

void SpriteSheetAni::setAF(const Array* frames) {
    m_animation = Animation::createWithSpriteFrames(frames, unitsPerFrame * m_delayPerUnit, static_cast<unsigned>(m_loop));
}

void SpriteSheetAni::play(float delay) {
    if (!m_animation) return log::error("SpriteSheetAni has no animation to play");
    runAction(Sequence::create(DelayTime::create(delay), Animate::create(m_animation),
                               Callback::createWeak(this, &SpriteSheetAni::onAnimationEnd)));
}

void SpriteSheetAni::onAnimationEnd() {
    // Removing the sprite may destroy it together with `m_completed`, so a local reference keeps
    // the callback alive.
    const Ref<Callback> completed = m_completed;
    if (m_endRemove) removeFromParent();
    if (completed) completed->execute();
}

}
