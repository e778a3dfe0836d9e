/*
 * Turns a soldier's look and status into a running animation. `play` lets `animationOf` collect
 * the pictures, whose names come from `frameName`, and starts the result under a fixed tag. That
 * tag lets the next call replace this animation while the sprite's other actions continue.
 */
#include "Classes/scene/battle/soldierFrames.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
constexpr int animationTag = 1, mostFrames = 12, hurtFrames = 5;
// Seconds per picture, indexed by `SoldierStatus`, so the order must match that enumeration.
constexpr float frameTimes[] = {0.2f, 0.07f, 0.07f, 0.1f, 0.13f};

Animation* animationOf(const SoldierLook& look, int status) {
    Animation* animation = Animation::create();
    const auto add = [&](const char* action, int index) {
        SpriteFrame* frame = CCLoadSprite::getSF(look.frameName(action, index));
        if (frame) animation->addSpriteFrame(frame);
        return frame != nullptr;
    };
    // A hurt soldier shows one picture five times, then the first attack picture. With a scale of
    // 1, that is 5 × 0.13 = 0.65 seconds plus 0.13.
    if (status == SOLDIER_HURT)
        for (int i = 0; i < hurtFrames; ++i) add("hurt", 0);
    if (status == SOLDIER_STAND || status == SOLDIER_HURT) {
        add("attack", 0);
    } else {
        const char* action = status == SOLDIER_MOVE ? "move" : status == SOLDIER_ATTACK ? "attack" : "die";
        // The number of pictures differs between soldiers, so the first missing index ends the
        // series. Pictures after a gap are not used.
        for (int i = 0; i < mostFrames; ++i)
            if (!add(action, i)) break;
    }
    animation->setDelayPerUnit(frameTimes[status] * (status == SOLDIER_MOVE ? 1 : data()->battleAnimScale));
    return animation;
}
}

std::string SoldierLook::frameName(const char* action, int index) const {
    return prefix + "_" + std::to_string(variant) + "_" + direction + "_" + action + "_" + std::to_string(index) + ".png";
}

void SoldierLook::play(Sprite* sprite, int status, int loops, Callback* done) const {
    sprite->stopActionByTag(animationTag);
    // With an unknown status, the old animation is already stopped and the sprite keeps its
    // present picture. The check also protects the index into `frameTimes`.
    if (status < SOLDIER_STAND || status > SOLDIER_DIE) return;
    Animation* animation = animationOf(*this, status);
    if (animation->getFrames().empty()) return;
    sprite->setSpriteFrame(animation->getFrames().front());
    if (loops > 0) animation->setLoops(loops);
    Action* action = Animate::create(animation);
    // An endless animation never finishes, so `done` is ignored for it.
    if (loops <= 0)
        action = RepeatForever::create(action);
    else if (done)
        action = Sequence::create(action, done->clone());
    action->setTag(animationTag);
    sprite->runAction(action);
}

// The cast drops the fraction, and adding 360 makes negative angles positive: −45.5 becomes −45,
// then 315.
int headingOf(Point from, Point to) { return (static_cast<int>(CCMathUtils::getAngle(from, to)) + 360) % 360; }

}
