/*
 * Moves projectiles across the battlefield and assembles looping effects from sprite sheets. A
 * projectile derives its flight time from distance and speed, and its sprite then runs scaling,
 * turning, fading and movement side by side for that time. The end of the movement leads to
 * BaseSkill::remove, which takes the node away and runs the callback. The status effects divide
 * their loops between themselves and a given effect node, and release their sheets through a clean
 * function.
 */
#include "Classes/scene/battle/BattleSkills.h"

#include <cmath>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/SpriteSheetAni.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/SceneController.h"
#include "Classes/scene/battle/BattleSoldier.h"

namespace game {

namespace {
constexpr float arrowSpeed = 400, fireballSpeed = 300, arcHeight = 25;
constexpr int endless = 1000000000, statusType = 5, lastStatusFrame = 4;
constexpr float statusPace = 0.33f;

Action* fadeInAndOut(float time) {
    // The three parts add up to the given time: a flight of 1.8 seconds fades in for 0.1, stays
    // visible for 1.6 and fades out for 0.1.
    return Sequence::create(FadeIn::create(time / 18), DelayTime::create(time * 16 / 18), FadeOut::create(time / 18));
}

/// Prepares the sprite of an arrow or stone for its flight. Returns the sprite's rotation at the end of the flight, in degrees.
float aim(Sprite* sprite, Point from, Point to) {
    const float angle = CCMathUtils::getAngle(from, to), steepness = std::abs(angle);
    // Upward shots turn from the sprite's initial rotation. An angle of 60 ends at 30, while one
    // below 15 ends at 0.
    if (to.y > from.y) return steepness < 15 ? 0 : 90 - angle;
    const bool downLeft = from.x > to.x && from.y > to.y;
    // Nearly vertical shots that do not rise use the flipped picture and need only a small turn:
    // unless they go down and left, an angle of -88 gives -2.
    if (steepness > 85 && steepness < 105) {
        sprite->setFlipY(true);
        return downLeft ? 90 - (angle + 180) : -(angle + 90);
    }
    // Other shots use fixed turns, from -150 to -120 degrees when flying down and left, otherwise
    // from 70 to 160.
    sprite->setRotation(downLeft ? -150 : 70);
    return downLeft ? -120 : 160;
}

void keepSheets(Node* status, std::initializer_list<Field> sets) {
    const Ref<Dictionary> sheets = rowOf(sets);
    CCLoadSprite::loadResourceBySceneId(SCENE_ID_REPLAY, sheets);
    // The lambda shares ownership of the dictionary, so the release names exactly the sheets that
    // were loaded, even though this function has long returned.
    status->setCleanFunction([sheets] { CCLoadSprite::releaseResourceBySceneId(SCENE_ID_REPLAY, sheets); });
}

void addLoop(Node* parent, const std::string& prefix, Point position, float scale, float delay = 0) {
    SpriteSheetAni* sprite = SpriteSheetAni::create(prefix, endless, false, statusType, statusPace, lastStatusFrame);
    sprite->setPosition(position);
    sprite->setScale(scale);
    parent->addChild(sprite);
    sprite->play(delay);
}

template <class Status>
Node* sampleOf() {
    Node* effects = Node::create();
    Status* status = Status::create(nullptr, effects, 0);
    // Here the effect node hangs on the status itself, so that the view is a single node with both
    // halves of the effect.
    status->addChild(effects);
    return status;
}

const ViewEntry<BlueCircleStatus> s_frost("BlueCircleStatus", sampleOf<BlueCircleStatus>);
const ViewEntry<JuRenStatus> s_giant("JuRenStatus", sampleOf<JuRenStatus>);
}

// Flight times are based on this length, so a diagonal flight takes as long as a straight one
// along its longer side. A way of (30.7, -52.4) gives 52.
float longerSide(Point way) { return std::floor(std::max(std::abs(way.x), std::abs(way.y))); }

void BaseSkill::remove() {
    // Removal may release the last reference to this object, so the callback is moved to a local
    // variable first and no member is touched afterwards. The move also empties m_done, so it
    // cannot run twice.
    const Ref<Callback> done = std::move(m_done);
    removeFromParent();
    if (done) done->execute();
}

GongJian2* GongJian2::create(Node* parent, Point from, Point to, int, const std::string& frameName) {
    return initialised(new GongJian2, parent, from, to, frameName);
}

bool GongJian2::init(Node* parent, Point from, Point to, const std::string& frameName) {
    if (!parent) return false;
    Sprite* sprite = CCLoadSprite::createSprite(frameName);
    m_arrow = sprite;
    sprite->setOpacity(0);
    sprite->setPosition(from);
    sprite->setScale(0.48f);
    parent->addChild(sprite);

    // A distance of 200 takes 0.5 seconds; anything under 80 points is held at 0.2 so that the
    // arrow can be seen.
    const float time = std::max(0.2f, longerSide(to - from) / arrowSpeed);
    const float rising = time * (to.y > from.y ? 0.25f : 0.15f);
    sprite->runAction(Sequence::create(ScaleTo::create(rising, 0.6f), ScaleTo::create(time - rising, 0.6f, 0.3f)));
    // aim also sets the flip or the starting rotation of the sprite. The turn is complete after
    // 80% of the flight.
    sprite->runAction(RotateTo::create(time * 0.8f, aim(sprite, from, to)));
    sprite->runAction(fadeInAndOut(time));
    sprite->runAction(Sequence::create(JumpTo::create(time, to, arcHeight, 1), Callback::create(this, &GongJian2::removeJian)));
    return true;
}

void GongJian2::removeJian() {
    // The arrow is a child of the given parent, not of this node, so it has to be removed
    // separately. The weak reference covers the case that it is already gone.
    if (m_arrow) m_arrow->removeFromParent();
    remove();
}

FireballSkill* FireballSkill::create(Node*, BattleSoldier* attacker, BattleSoldier* target, int) {
    // Both positions are read at launch, so the ball does not follow a target that moves on.
    // Neither soldier may be null.
    return initialised(new FireballSkill, attacker->getCurrentPosition(), target->getCurrentPosition());
}

bool FireballSkill::init(Point from, Point to) {
    Sprite* ball = CCLoadSprite::createSprite("fireBall.png");
    ball->setOpacity(0);
    ball->setPosition(from);
    addChild(ball);

    const float time = std::max(0.1f, longerSide(to - from) / fireballSpeed);
    const Point near(0.1f, 0.1f), far(0.08f, 0.04f);
    // A ball flying up the field shrinks and flattens, from 0.1 to 0.08 by 0.04, and one flying
    // down does the reverse, which suggests depth.
    const Point first = to.y > from.y ? near : far, last = to.y > from.y ? far : near;
    ball->setScale(first.x, first.y);
    ball->runAction(ScaleTo::create(time, last.x, last.y));
    ball->runAction(RotateTo::create(time, static_cast<float>(CCMathUtils::getRandomInt(300, 800))));
    ball->runAction(fadeInAndOut(time));
    ball->runAction(Sequence::create(EaseSineInOut::create(MoveTo::create(time, to)), Callback::createWeak(this, &BaseSkill::remove)));
    return true;
}

BlueCircleStatus* BlueCircleStatus::create(Node*, Node* effectNode, int side) {
    return initialised(new BlueCircleStatus, effectNode, side);
}

bool BlueCircleStatus::init(Node* effectNode, int side) {
    if (!Sprite::init() || !effectNode) return false;
    keepSheets(this, {{"skill", 15}});
    const Point centre(100, 50), rings = side == 1 ? centre + Point(-20, 10) : centre;
    addLoop(this, "2000_down_", centre, 2);
    addLoop(effectNode, "2000_circle1_", rings, 2);
    // The short delay keeps the second ring out of step with the first.
    addLoop(effectNode, "2000_circle2_", rings, 2, 0.1f);
    addLoop(effectNode, "2000_smoking_", centre, 2);
    effectNode->addChild(ParticleController::createFightingParticle("bossSnow", -1, {100, 125}, false));
    return true;
}

JuRenStatus* JuRenStatus::create(Node*, Node* effectNode, int) { return initialised(new JuRenStatus, effectNode); }

bool JuRenStatus::init(Node* effectNode) {
    if (!Sprite::init() || !effectNode) return false;
    keepSheets(this, {{"skill15", 15}, {"skill18", 18}});
    const Point centre(60, 10);
    addLoop(this, "2000_down_", centre, 3);
    // Each of the two ring sheets is placed twice, at heights 10 and -20, which makes four loops.
    for (const char* ring : {"2001_circle1_", "2001_circle2_"})
        for (const float y : {centre.y, -20.0f}) addLoop(effectNode, ring, {centre.x + 5, y}, 2);
    // The five lights stand in a row 30 points apart, from x = 0 to x = 120, at height 50.
    for (int i = 1; i <= 5; ++i) addLoop(effectNode, "2001_light" + std::to_string(i) + "_", centre + Point((i - 3) * 30, 40), 2);
    return true;
}

}
