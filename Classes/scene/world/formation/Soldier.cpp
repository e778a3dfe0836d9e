/*
 * Shows one figure of a march and drives it with sprite actions. init adds a hidden sprite to the
 * holder, and update polls until the figure reaches the start of the route, then shows it. Changes
 * of state, direction and position go through resetAnimate, which stops the running actions,
 * movement included, and restarts the images at m_position. A path is a chain: each leg ends with
 * a callback to runNextLeg, which attacks when no points are left. soldierDelete undoes the
 * scheduler and touch registrations made in init.
 */
#include "Classes/scene/world/formation/Soldier.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/scene/world/formation/MarchArmy.h"

namespace game {

namespace {
constexpr int touchPriority = 3, middleZ = 1000, animationTag = 1;
constexpr float frameTime = 0.1f, appearTime = 1.2f, vanishTime = 2.2f;
/// Figures appear `gateDistance` points behind the start of their route. Those that are already `fadingStretch` points farther do not fade
/// in.
constexpr float gateDistance = 49.497f, fadingStretch = 20;
constexpr float pace = 60, longestLeg = 6, shortestLeg = 0.1f, aimTime = 0.7f;
constexpr int riderFrames = 7, chariotHold = 15;
constexpr unsigned endless = 2147483647;

struct Facing {
    float upTo;
    const char* word;
    bool isFlipped;
};
constexpr Facing facings[] = {{22, "W", false},  {68, "SW", false}, {112, "S", false},  {158, "SW", true}, {202, "W", true},
                              {248, "NW", true}, {292, "N", false}, {338, "NW", false}, {360, "W", false}};

// Takes the first sector whose limit is not below the wrapped angle: -90 becomes 270 and gives
// "N", 180 gives "W" mirrored. The search leaves out the last entry, so angles above 338 fall
// through to it.
const Facing& facingOf(float direction) {
    const float degrees = std::fmod(direction + 360, 360.0f);
    return *std::find_if(std::begin(facings), std::end(facings) - 1, [=](const Facing& facing) { return degrees <= facing.upTo; });
}

Animation* animationOf(int kind, Soldier::State state, const std::string& prefix) {
    constexpr int framesByState[] = {8, 12, 6};
    const int count = kind == Soldier::Rider ? riderFrames : framesByState[state];
    // An attacking chariot holds its last image for 15 frames: 12 images and 14 repeats make 26
    // frames, or 2.6 seconds a round.
    const int hold = kind == Soldier::Chariot && state == Soldier::Attacking ? chariotHold - 1 : 0;
    Animation* animation = Animation::create();
    for (int i = 0; i < count + hold; ++i)
        animation->addSpriteFrame(CCLoadSprite::loadResource(prefix + std::to_string(std::min(i, count - 1)) + ".png"));
    animation->setDelayPerUnit(frameTime);
    // Dying must end, because resetAnimate queues the fade and the removal behind it.
    animation->setLoops(state == Soldier::Dead ? 1 : endless);
    return animation;
}
}

Soldier* Soldier::create(Sprite* holder, int kind, float direction, Point position, const MarchInfo& march, int, int) {
    return initialised(new Soldier, holder, kind, direction, position, march);
}

bool Soldier::init(Sprite* holder, int kind, float direction, Point position, const MarchInfo& march) {
    m_holder = holder;
    m_kind = kind;
    m_direction = direction;
    m_position = position;
    m_marchId = march.uuid;
    const MarchArmy::Way way = MarchArmy::wayOf(march);
    m_wayStart = way.start;
    m_wayEnd = way.end;
    m_sprite = CCLoadSprite::createSprite("a030_0_S_attack_0.png");
    m_sprite->setVisible(false);
    holder->addChild(m_sprite, 1);
    resetAnimate();
    scheduler()->scheduleUpdate(this);
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
    return true;
}

void Soldier::update(float) {
    if (!m_sprite->getParent() || !WorldMapView::instance()) return;
    const float way = m_wayStart.distance(m_wayEnd);
    // The sprite's position is relative to the holder, so both are added. On a route of 300 points
    // the figure shows below 349.497 points from the end; it fades in if it is still more than
    // 329.497 away.
    const float left = (m_holder->getPosition() + m_sprite->getPosition()).distance(m_wayEnd) - gateDistance;
    if (way <= left) return;
    m_sprite->setVisible(true);
    if (way < left + fadingStretch) m_sprite->runAction(FadeIn::create(appearTime));
    scheduler()->unscheduleUpdate(this);
}

void Soldier::soldierDelete() {
    scheduler()->unscheduleAllForTarget(this);
    m_sprite->stopAllActions();
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
}

// Images and direction of the figure

Action* Soldier::getAnimate(float direction, State state) {
    constexpr const char* figures[] = {"a010_0_", "a020_0_", "a060_0_", "zhanche_0_"};
    constexpr const char* actions[] = {"_move_", "_attack_", "_die_"};
    const Facing& facing = facingOf(direction);
    m_sprite->setFlipX(facing.isFlipped);
    const std::string prefix = std::string(figures[m_kind - 1]) + facing.word + actions[state];
    WorldMapView* scene = WorldMapView::instance();
    if (!scene) return Animate::create(animationOf(m_kind, state, prefix));
    // Figures of the same kind, facing word and state share one animation. Mirroring is set on the
    // sprite and needs no key of its own: an archer walking with direction 135 uses
    // "a060_0_SW_move_", flipped.
    Ref<Animation>& shared = scene->state().animations[prefix];
    if (!shared) shared = animationOf(m_kind, state, prefix);
    return Animate::create(shared);
}

void Soldier::resetAnimate() {
    m_sprite->stopAllActions();
    // Stopping the actions may have cut a fade-in short, which would leave the figure half
    // transparent.
    if (m_sprite->isVisible()) m_sprite->setOpacity(255);
    Action* animation = getAnimate(m_direction, m_state);
    if (m_state == Dead) animation = Sequence::create(animation, FadeOut::create(vanishTime), RemoveSelf::create());
    animation->setTag(animationTag);
    m_sprite->runAction(animation);
    m_sprite->setPosition(m_position);
}

void Soldier::setDirection(float direction) {
    m_direction = direction;
    resetAnimate();
}

void Soldier::setPos(Point position) {
    m_position = position;
    resetAnimate();
}

void Soldier::setZorder(int order) { m_sprite->setZOrder(order + middleZ); }

// Walking, fighting and dying

void Soldier::walk() {
    if (m_state != Attacking) return;
    m_state = Walking;
    resetAnimate();
}

void Soldier::attack() {
    if (m_state == Dead) return;
    m_sprite->setOpacity(255);
    m_state = Attacking;
    // During a leg m_position already holds the leg's end. Without storing the present position
    // first, resetAnimate would make the figure jump there.
    setPos(getCurrentPos());
}

void Soldier::spreadTo(std::vector<Point> path) {
    m_path = std::move(path);
    runNextLeg();
}

// The start is read before setDirection, which puts the sprite back at m_position and stops its
// actions; the move must therefore be started after it.
void Soldier::runNextLeg() {
    if (m_state == Dead) return;
    if (m_path.empty()) return attack();
    const Point from = getCurrentPos(), to(std::round(m_path.front().x), std::round(m_path.front().y));
    m_path.erase(m_path.begin());
    // Keep the present direction for a leg of length 0.
    if (to != from) setDirection(std::trunc(CCMathUtils::getAngle(to, from)));
    // A leg of 150 points takes 2.5 seconds. Above 360 points the time stays at 6 seconds, so the
    // figure runs faster; below 1 point it is 0.1 seconds.
    const float seconds = std::min(std::trunc(from.distance(to)) / pace, longestLeg);
    const float moveTime = seconds > 0 ? seconds : shortestLeg;
    // An archer's last leg lasts at least 0.7 seconds in total: after 24 points, run in 0.4
    // seconds, it waits 0.3 before attacking.
    const float wait = m_kind == Archer && m_path.empty() ? std::max(0.0f, aimTime - seconds) : 0;
    m_sprite->runAction(
        Sequence::create(MoveTo::create(moveTime, to), DelayTime::create(wait), Callback::createWeak(this, &Soldier::runNextLeg)));
    // Moves the figure ahead by a tenth of a second's way: 120 points take 2 seconds, so the step
    // is 6 points.
    m_sprite->setPosition(from + (to - from) / std::max(1.0f, moveTime * 10));
    m_position = to;
}

void Soldier::playDeadAni(float delay) { scheduler()->schedule(this, &Soldier::dead, 0, 0, delay); }

// Cancels a pending call as well, so a direct call during the delay of playDeadAni does not let
// the death start twice.
void Soldier::dead(float) {
    scheduler()->unschedule(this, &Soldier::dead);
    m_state = Dead;
    setPos(getCurrentPos());
}

// Taps on the figure

/// The figures of a formation overlap, so each claims only the middle of its image.
bool Soldier::isHit(Touch* touch) const {
    // The sprite itself is shrunk for the test, so its scale must be restored before returning.
    const float scale = m_sprite->getScale();
    m_sprite->setScale(scale / 2);
    const bool isInside = isTouchInside(m_sprite, touch);
    m_sprite->setScale(scale);
    return isInside;
}

bool Soldier::ccTouchBegan(Touch* touch) { return m_sprite->isShown() && isHit(touch) && popups()->getCurrViewCount() < 1; }

// Tests the hit again, so a finger that has left the figure, or a figure that has walked away from
// it, opens nothing.
void Soldier::ccTouchEnded(Touch* touch) {
    if (WorldMapView* scene = WorldMapView::instance(); scene && isHit(touch)) scene->onTroopInfoShow(m_marchId);
}

}
