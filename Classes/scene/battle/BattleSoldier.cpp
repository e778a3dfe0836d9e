/*
 * Controls a single soldier of the replay: picture, movement, animations and enemies. The node
 * itself carries the timers, while the picture sits in m_container under the batch node, where
 * position, depth and movement are applied. movePoint stores a goal and playMove walks there; on
 * arrival playAttack chooses between attacking and standing, depending on livingEnemy. Soldiers
 * that shoot launch their projectile a moment after the attack animation begins. While attacking,
 * a timer drops dead enemies from the list and turns the soldier to the next one.
 */
#include "Classes/scene/battle/BattleSoldier.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/scene/battle/BattleSkills.h"

namespace game {

namespace {
// Limit for addOneEnemy only; addArrayToEnemy may exceed it.
constexpr std::size_t mostEnemies = 3;
constexpr float topSpeed = 95, replayScale = 1.19f;

// Soldiers lower on the screen are drawn in front: y = 100 gives 1900, y = 300 gives 1700.
int depthAt(float y) { return static_cast<int>(2000 - y); }

/// Returns the beginning of the picture names for a kind of soldier. Generals (kind 0) use the pictures of riders.
const char* prefixOf(int kind) {
    switch (kind) {
        case 1: return "a010";
        case 0:
        case 2: return "a020";
        case BattleSoldier::Catapult: return "zhanche";
        default: return "a030";
    }
}

float scaleOf(int kind) {
    switch (kind) {
        case 2: return 0.8f;
        case BattleSoldier::Archer: return 1;
        case BattleSoldier::Catapult:
        case BattleSoldier::Tower: return 1.5f;
        default: return 0.85f;
    }
}
}

BattleSoldier* BattleSoldier::create(Node* batchNode, Node* parentNode, int soldierId, int side, bool replay) {
    return initialised(new BattleSoldier, batchNode, parentNode, soldierId, side, replay);
}

bool BattleSoldier::init(Node* batchNode, Node* parentNode, int soldierId, int side, bool replay) {
    if (!batchNode) return false;
    // atoi returns 0 for text without a number, so a soldier whose property is not numeric gets
    // the kind of a general.
    m_kind = std::atoi(CCCommonUtils::getPropById(std::to_string(soldierId), "arm").c_str());
    m_look = {prefixOf(m_kind), 1, side == 0 ? "N" : "S"};
    m_pNode = parentNode;
    m_container = Node::create();
    batchNode->addChild(m_container);
    m_iconSpr = CCLoadSprite::createSprite(m_look.frameName("attack", 0));
    // In a replay all kinds share one scale except towers, which keep their own 1.5.
    m_iconSpr->setScale(replay && m_kind != Tower ? replayScale : scaleOf(m_kind));
    m_container->addChild(m_iconSpr);
    return true;
}

void BattleSoldier::onEnter() {
    Node::onEnter();
    schedule(&BattleSoldier::clearEnemy, 0.6f);
}

void BattleSoldier::destory() {
    m_enemies.clear();
    removeFromParent();
}

void BattleSoldier::setSoldierPosition(Point point) {
    // The label copies positionNumber now, so the number has to be set before this call.
    CCLabelZD* number = CCLabelZD::create(std::to_string(positionNumber), 20);
    number->setColor({255, 0, 0});
    number->setPosition(5, 15);
    m_container->addChild(number);
    m_point = point;
    m_container->setPosition(point);
    m_container->setZOrder(depthAt(point.y));
}

// Animations of the soldier

void BattleSoldier::playAnimation(int status, float delay, Callback* done, int loops) {
    // The request is stored in members because the start may be delayed. A newer call overwrites
    // them, so a start that is still pending plays the latest request.
    m_completeFun = done;
    m_status = status;
    // Standing cancels a walk in progress, including the callback at its end that would start an
    // attack.
    if (status == SOLDIER_STAND) m_container->stopAllActions();
    // Zero asks for the default: a single run for the attack of an arrow shooter, endless
    // repetition for everything else.
    m_loops = loops != 0 ? loops : shootsArrows() && status == SOLDIER_ATTACK ? 1 : endlessLoops;
    if (delay > 0)
        scheduleOnce(&BattleSoldier::delayPlayAnimation, delay);
    else
        delayPlayAnimation();
}

void BattleSoldier::delayPlayAnimation(float) {
    // Turning comes first, so that the animation starts with the pictures of the right direction.
    turnToEnemy();
    m_look.play(m_iconSpr, m_status, m_loops, m_completeFun);
    if (m_status == SOLDIER_ATTACK && (shootsArrows() || m_kind == Catapult)) scheduleOnce(&BattleSoldier::delayAttack, 0.4f);
}

void BattleSoldier::delayAttack(float) {
    BattleSoldier* enemy = livingEnemy();
    // Checked anew because during the 0.4 seconds the enemy may have died or another animation may
    // have replaced the attack.
    if (!enemy || m_status != SOLDIER_ATTACK || !m_pNode) return;
    resetDirection();
    if (m_kind == Catapult) {
        // The depth of 3000 puts the ball above soldiers anywhere on the field.
        m_pNode->addChild(FireballSkill::create(m_pNode, this, enemy, m_look.variant), depthAt(-1000));
    } else if (m_kind == Archer) {
        // An archer aims at the first living enemy, while the other arrow shooters below go
        // through their whole list. The result is null, so nothing is added to the scene.
        GongJianSkill::create(m_pNode, this, enemy, m_look.variant);
    } else {
        for (BattleSoldier* each : m_enemies) GongJianSkill::create(m_pNode, this, each, m_look.variant);
    }
}

void BattleSoldier::playAttack() {
    if (!checkSoldierDie()) playAnimation(livingEnemy() ? SOLDIER_ATTACK : SOLDIER_STAND, 0, nullptr, 0);
}

void BattleSoldier::playSoldierDie(float delay) {
    if (checkSoldierDie()) return;
    m_enemies.clear();
    // Must precede playAnimation, which may schedule the delayed start of the dying animation. It
    // also ends a pending attack, a pending move and the clearing of enemies.
    unscheduleAllSelectors();
    m_container->stopAllActions();
    playAnimation(SOLDIER_DIE, delay, Callback::createWeak(this, &BattleSoldier::fadeAway), 1);
}

void BattleSoldier::fadeAway() {
    const auto seconds = static_cast<float>(CCMathUtils::getRandomInt(2, 7));
    m_iconSpr->runAction(Sequence::create(DelayTime::create(0.2f), FadeOut::create(seconds)));
    // Hides the container, with its number label, at the moment the picture has faded: for a fade
    // of 3 seconds, after 3.2.
    m_container->runAction(Sequence::create(DelayTime::create(0.2f + seconds), Hide::create()));
}

// Movement and direction of the soldier

void BattleSoldier::movePoint(Point point, float time, float delay, int rule) {
    if (checkSoldierDie()) return;
    // Ends an earlier walk, which would otherwise pull the container towards the old goal at the
    // same time.
    m_container->stopAllActions();
    const Point here = getCurrentPosition();
    // The rule keeps the soldier from walking backwards. From y = 100, a goal at 90 becomes 102
    // when moving upwards, and a goal at 130 becomes 98 when moving downwards.
    if (rule == Upwards && here.y >= point.y) point.y = here.y + 2;
    if (rule == Downwards && here.y <= point.y) point.y = here.y - 2;
    m_look.direction = getDirection(here, point);
    m_point = point;
    // The requested time is a minimum and the speed is capped: 190 points take 2 seconds even if 1
    // was asked for.
    m_moveTime = std::max(time, longerSide(point - here) / topSpeed);
    scheduleOnce(&BattleSoldier::playMove, delay);
}

void BattleSoldier::playMove(float) {
    playAnimation(SOLDIER_MOVE, 0, nullptr, 0);
    m_container->runAction(Sequence::create(MoveTo::create(m_moveTime, m_point), Callback::createWeak(this, &BattleSoldier::playAttack)));
    // Uses the depth of the goal from the start; updateSoldierOrder corrects it to the actual
    // height on the way.
    m_container->setZOrder(depthAt(m_point.y));
}

std::string BattleSoldier::getDirection(Point from, Point to) {
    // Each number is the exclusive end of a sector in degrees: 67 is NE, 68 is N, 180 is SW, and
    // from 293 on it is SE. There are no pictures for due east or west, so these fall to a
    // diagonal.
    static constexpr std::pair<int, const char*> sectors[] = {{68, "NE"}, {113, "N"}, {180, "NW"}, {248, "SW"}, {293, "S"}};
    const int heading = headingOf(from, to);
    for (const auto& [end, direction] : sectors)
        if (heading < end) return direction;
    return "SE";
}

bool BattleSoldier::turnToEnemy() {
    const BattleSoldier* enemy = m_status == SOLDIER_ATTACK ? livingEnemy() : nullptr;
    if (!enemy) return false;
    const std::string direction = getDirection(getCurrentPosition(), enemy->getCurrentPosition());
    // exchange stores the new direction and returns the old one, so the result tells whether the
    // soldier has turned.
    return std::exchange(m_look.direction, direction) != direction;
}

void BattleSoldier::resetDirection() {
    // The animation restarts only after a real turn. Arrow shooters are left out, since a restart
    // would repeat their single shot.
    if (turnToEnemy() && !shootsArrows()) m_look.play(m_iconSpr, m_status, m_loops, m_completeFun);
}

void BattleSoldier::updateSoldierOrder() {
    if (checkSoldierDie()) return;
    resetDirection();
    m_container->setZOrder(depthAt(m_container->getPositionY()));
}

// List of the soldier's enemies

bool BattleSoldier::isEnemy(const BattleSoldier* soldier) const {
    return std::any_of(m_enemies.begin(), m_enemies.end(), [soldier](const BattleSoldier* each) { return each == soldier; });
}

BattleSoldier* BattleSoldier::livingEnemy() const {
    // Takes the earliest added enemy that still lives, so a soldier stays with one target until it
    // dies.
    for (BattleSoldier* enemy : m_enemies)
        if (enemy && !enemy->checkSoldierDie()) return enemy;
    return nullptr;
}

void BattleSoldier::addOneEnemy(BattleSoldier* enemy) {
    // Further enemies and duplicates are silently ignored.
    if (m_enemies.size() < mostEnemies && !isEnemy(enemy)) m_enemies.emplace_back(enemy);
}

void BattleSoldier::addArrayToEnemy(const std::vector<Ref<BattleSoldier>>& enemies) {
    for (BattleSoldier* enemy : enemies)
        if (!isEnemy(enemy)) m_enemies.emplace_back(enemy);
}

void BattleSoldier::removeEnemy(const BattleSoldier* enemy) {
    const auto isHe = [enemy](const BattleSoldier* each) { return each == enemy; };
    m_enemies.erase(std::remove_if(m_enemies.begin(), m_enemies.end(), isHe), m_enemies.end());
}

void BattleSoldier::clearEnemy(float) {
    if (m_status != SOLDIER_ATTACK) return;
    const auto isDead = [](const BattleSoldier* each) { return !each || each->checkSoldierDie(); };
    const auto dead = std::remove_if(m_enemies.begin(), m_enemies.end(), isDead);
    // If nobody has died, the running attack must not be restarted. Otherwise playAttack begins
    // anew against the next enemy on the list.
    if (dead == m_enemies.end()) return;
    m_enemies.erase(dead, m_enemies.end());
    if (!m_enemies.empty()) playAttack();
}

}
