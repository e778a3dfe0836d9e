/*
 * Drives one sprite soldier that stands, walks along a path, attacks and dies. Animations start in
 * delayPlayAnimation(), which also starts or stops the timer for the shots, while position and
 * movement live on `m_iconSpr`. A walk alternates between walkOn() and a move action whose end
 * calls walkOn() again, until the path is used up.
 */
#include "Classes/scene/battle/BattleSoldier2.h"

#include <cmath>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/scene/battle/BattleSkills.h"

namespace game {

namespace {
constexpr float usualSpeed = 90, shotInterval = 2;

/// Describes the shots of one kind of soldier. A shot lands at a random offset from the soldier, within these limits in points.
struct Shot {
    int kind, leastX, mostX, leastY, mostY;
    const char* frame;
};
constexpr Shot shots[] = {{1, 450, 600, -400, -300, "jian_0.png"},
                          {7, 600, 700, -500, -400, "stone_che.png"},
                          {3, -700, -600, 400, 500, "stone_che.png"},
                          {4, -600, -450, 300, 400, "jian_0.png"}};

const Shot* shotOf(int kind) {
    for (const Shot& shot : shots)
        if (shot.kind == kind) return &shot;
    return nullptr;
}

const char* directionOf(Point from, Point to) {
    static constexpr const char* sectors[] = {"E", "NE", "N", "NW", "W", "SW", "S", "SE"};
    // Each sector is 45 degrees wide and centred on its direction, hence the added 22. A heading
    // of 30 gives 52 / 45 = 1, which is NE; 350 gives 372 / 45 = 8, which the modulo wraps to 0,
    // E.
    return sectors[(headingOf(from, to) + 22) / 45 % 8];
}
}

BattleSoldier2* BattleSoldier2::create(Node* batchNode, Node* parentNode, int kind, int variant, const std::string& prefix,
                                       const std::string& direction, bool big) {
    return initialised(new BattleSoldier2, batchNode, parentNode, kind, SoldierLook{prefix, variant, direction}, big);
}

bool BattleSoldier2::init(Node* batchNode, Node* parentNode, int kind, const SoldierLook& look, bool big) {
    if (!batchNode) return false;
    m_pNode = parentNode;
    m_kind = kind;
    m_look = look;
    m_iconSpr = Sprite::create();
    m_iconSpr->setScale(big ? 2 : 0.5f);
    batchNode->addChild(m_iconSpr);
    changeDirect(look.direction, false);
    return true;
}

void BattleSoldier2::changeDirect(const std::string& direction, bool play) {
    m_look.direction = BattleManager::getWalkDirect(direction);
    m_iconSpr->setSpriteFrame(CCLoadSprite::loadResource(m_look.frameName("attack", 0)));
    // If getWalkDirect() answers with another direction than the one asked for, that direction's
    // frames are shown mirrored.
    m_iconSpr->setFlipX(m_look.direction != direction);
    if (play) delayPlayAnimation();
}

void BattleSoldier2::playAnimation(int status, float delay, Callback* done, int loops) {
    m_completeFun = done;
    m_status = status;
    // Without this, a soldier told to stand in the middle of a walk would keep sliding to the next
    // point.
    if (status == SOLDIER_STAND) m_iconSpr->stopAllActions();
    const bool once = status == SOLDIER_ATTACK && (m_kind == 100 || m_kind == 101);
    m_loops = loops != 0 ? loops : once ? 1 : endlessLoops;
    // Drops a start that is still pending from an earlier call, as it would restart the new
    // animation later.
    unschedule(&BattleSoldier2::delayPlayAnimation);
    if (delay > 0)
        scheduleOnce(&BattleSoldier2::delayPlayAnimation, delay);
    else
        delayPlayAnimation();
}

void BattleSoldier2::delayPlayAnimation(float) {
    m_look.play(m_iconSpr, m_status, m_loops, m_completeFun);
    // The old timer goes first, so that a repeated attack restarts the interval and any other
    // status ends the shots.
    unschedule(&BattleSoldier2::playAttack);
    if (m_status != SOLDIER_ATTACK || !shotOf(m_kind)) return;
    playAttack();
    schedule(&BattleSoldier2::playAttack, shotInterval);
}

void BattleSoldier2::playAttack(float) {
    if (m_status != SOLDIER_ATTACK || !m_pNode || !m_iconSpr->getParent()) return;
    // The result cannot be null: delayPlayAnimation() checks the kind before it starts the shots,
    // and the kind is set only in init().
    const Shot& shot = *shotOf(m_kind);
    // The sprite's position is in the space of its parent, but the shot is added to `m_pNode`,
    // hence the way through world space.
    const Point from = m_pNode->convertToNodeSpace(m_iconSpr->getParent()->convertToWorldSpace(getSoldierPosition()));
    const int x = CCMathUtils::getRandomInt(shot.leastX, shot.mostX), y = CCMathUtils::getRandomInt(shot.leastY, shot.mostY);
    GongJian2::create(m_pNode, from, from + Point(x, y), 1, shot.frame);
}

void BattleSoldier2::moveToPosition(const std::vector<Point>& points, float delay, float speed) {
    m_iconSpr->stopAllActions();
    m_path = points;
    m_next = 0;
    // Keeps zero and negative speeds out of the division in walkOn().
    m_speed = speed > 0 ? speed : usualSpeed;
    if (delay > 0)
        scheduleOnce(&BattleSoldier2::startWalking, delay);
    else
        walkOn();
}

void BattleSoldier2::walkOn() {
    if (m_next >= m_path.size()) {
        playAnimation(SOLDIER_STAND, 0, nullptr, 0);
        post("msg_soldier_stop", this);
        return;
    }
    post("msg_check_zorder", this);
    const Point from = getSoldierPosition(), to = m_path[m_next++];
    changeDirect(directionOf(from, to), false);
    playAnimation(SOLDIER_MOVE, 0, nullptr, endlessLoops);
    // A leg of 180 points at the usual speed of 90 takes 2 seconds.
    const float time = std::hypot(to.x - from.x, to.y - from.y) / m_speed;
    m_iconSpr->runAction(Sequence::create(MoveTo::create(time, to), Callback::createWeak(this, &BattleSoldier2::walkOn)));
}

void BattleSoldier2::removeFromBatchNode(float fadeTime) {
    // A negative time selects a random duration from 1.5 to 4 seconds, so that soldiers in a group
    // do not vanish together.
    m_iconSpr->runAction(FadeOut::create(fadeTime < 0 ? 1.5f + CCMathUtils::getRandom(0, 2.5f) : fadeTime));
}

void BattleSoldier2::playDie() {
    if (!m_iconSpr->getParent()) return;
    m_iconSpr->stopAllActions();
    playAnimation(SOLDIER_DIE, 0, nullptr, 1);
}

}
