/*
 * Shows arrows and rocks flying between two points. Creation adds a sprite to the parent, attack
 * starts its movement, and land runs as the last action to remove it. Arrows also turn along their
 * path on each update, while rocks raise dust on their tile.
 */
#include "Classes/scene/world/formation/Projectiles.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
constexpr float shortestFlight = 0.2f, latestStart = 0.19f;
constexpr int heavyRock = 4;

Action* arc(Point from, Point to, float seconds) {
    // The control points are raised by a quarter of the distance. Over 120 points that is 30, and
    // the curve peaks 22.5 above the straight line.
    const Point way = to - from, lift(0, way.length() / 4);
    return BezierTo::create(std::max(seconds, shortestFlight), {from + way / 3 + lift, to - way / 3 + lift, to});
}
}

Arrow* Arrow::create(Node* parent) { return initialised(new Arrow, parent); }

bool Arrow::init(Node* parent) {
    m_sprite = CCLoadSprite::createSprite("world_jian.png");
    parent->addChild(m_sprite);
    return true;
}

void Arrow::attack(Point from, Point to, float seconds) {
    m_sprite->setPosition(m_last = from);
    // The random delay keeps arrows fired together from flying as one.
    m_sprite->runAction(Sequence::create(DelayTime::create(CCMathUtils::getRandom(0, latestStart)), arc(from, to, seconds),
                                         Callback::create(this, &Arrow::land)));
    scheduler()->scheduleUpdate(this);
}

void Arrow::update(float) {
    const Point here = m_sprite->getPosition();
    // Without movement there is no direction, so the rotation is kept during the delay. The sign
    // changes because sprites rotate clockwise.
    if (here != m_last) m_sprite->setRotation(-CCMathUtils::getAngle(m_last, here));
    m_last = here;
}

void Arrow::land() { m_sprite->removeFromParent(); }

RockAni* RockAni::create(Node* parent, int kind, int tile) { return initialised(new RockAni, parent, kind, tile); }

bool RockAni::init(Node* parent, int kind, int tile) {
    m_kind = kind;
    m_tile = tile;
    m_sprite = CCLoadSprite::createSprite(kind == heavyRock ? "WarStone.png" : "world_stone_che.png");
    parent->addChild(m_sprite);
    return true;
}

void RockAni::attack(Point from, Point to, float seconds, bool isArc) {
    m_sprite->setPosition(from);
    Action* flight = isArc ? arc(from, to, seconds) : MoveTo::create(seconds, to);
    m_sprite->runAction(Sequence::create(flight, Callback::create(this, &RockAni::land)));
}

void RockAni::land() {
    m_sprite->removeFromParent();
    WorldMapView* scene = WorldMapView::instance();
    if (!scene) return;
    // Kinds 2, 3 and 4 use the tags 1, 2 and 3 after CollapseTag; other kinds use CollapseTag
    // itself.
    const auto dust = static_cast<BatchTagType>(m_kind >= 2 && m_kind <= heavyRock ? CollapseTag + m_kind - 1 : CollapseTag);
    // Removes earlier dust first, so repeated hits do not pile up on the tile.
    scene->doDelBatchItem(dust, m_tile);
    scene->doAddBatchItem(dust, m_tile);
}

}
