/*
 * Replays one unit's share of a battle report with a single soldier. initData() builds the
 * soldier, handleBattleResult() picks the steps in which the unit acts or is hit, and
 * updateSequenceIndex() advances the unit's own step counter. Losses are kept twice:
 * `m_accumulatedLoss` grows as soon as a step is announced, while `bhero->currForces` falls as the
 * hits land. The unit dies once the accumulated loss reaches its initial forces and the counter
 * has reached `m_lastRound`.
 */
#include "Classes/scene/battle/BattleUnit.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/battle/BattleScene.h"
#include "Classes/scene/battle/SoldierHpAni.h"

namespace game {

namespace {
constexpr int labelDepth = 10000;
constexpr float laneWidth = 50;

struct Formation {
    int type, rows, columns, attackGap;
};
constexpr Formation formations[] = {{1, 2, 6, 50}, {5, 2, 6, 50}, {6, 2, 6, 50},   {7, 2, 6, 50},  {2, 1, 6, 60},
                                    {3, 2, 6, 70}, {4, 1, 2, 70}, {100, 1, 1, 70}, {101, 1, 1, 70}};
}

BattleUnit* BattleUnit::create() { return initialised(new BattleUnit); }

void BattleUnit::initData() {
    // Text without a leading number yields 0. No formation matches then, and the defaults of 2
    // rows, 1 column and no gap stay.
    m_type = std::atoi(CCCommonUtils::getPropById(std::to_string(bhero->arm), "arm").c_str());
    for (const Formation& formation : formations) {
        if (formation.type != m_type) continue;
        m_rows = formation.rows;
        m_columns = formation.columns;
        m_attackGap = formation.attackGap;
    }
    BattleSoldier* soldier = BattleSoldier::create(soldierNode, soldierNode, bhero->arm, side, true);
    if (!soldier) return;
    soldier->positionNumber = position;
    soldier->setSoldierPosition(startPoint + Point(0, side == 0 ? 20 : -20));
    soldier->name = String::createWithFormat("side=%d,pos=%d,row=%d,index=%d", side, position, m_rows, 0)->stringValue();
    m_soldiers.emplace_back(soldier);
    addChild(soldier);
    // Archers repeat their shots on a timer. The different intervals keep the two sides from
    // shooting in step.
    if (m_type == BattleSoldier::Archer) schedule(&BattleUnit::shootAgain, side == 0 ? 2.0f : 2.3f);
}

void BattleUnit::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &BattleUnit::handleBattleResult, "battle_sequence_result");
    news()->addObserver(this, &BattleUnit::updateSequenceIndex, "battle_sequence_index");
}

void BattleUnit::onExit() {
    unschedule(&BattleUnit::shootAgain);
    news()->removeAllObservers(this);
    Node::onExit();
    // The soldier is gone after this, and onEnter() does not bring it back: a unit that is added
    // again needs initData().
    destory();
}

void BattleUnit::destory() {
    for (BattleSoldier* soldier : m_soldiers) soldier->destory();
    m_soldiers.clear();
    m_enemies.clear();
    m_hitsToLand.clear();
}

BattleScene* BattleUnit::scene() const { return dynamic_cast<BattleScene*>(getParent()); }

bool BattleUnit::isOneGrid(BattleGrid cell) const {
    return std::abs(cell.gridX - m_attackPos.gridX) <= 2 && std::abs(cell.gridY - m_attackPos.gridY) <= 2;
}

bool BattleUnit::isSpical() const { return m_rows == 2 && static_cast<int>(m_soldiers.size()) == 4 * m_columns + 1; }

// Control of the unit's soldier

void BattleUnit::playAnimation(int status, Callback* done, int loops, float delay) {
    m_state = status;
    // The exchange hands the callback to the first living soldier alone, so that it is not passed
    // on once per soldier. With none alive, it is dropped.
    for (BattleSoldier* soldier : m_soldiers)
        if (!soldier->checkSoldierDie()) soldier->playAnimation(status, delay, std::exchange(done, nullptr), loops);
}

void BattleUnit::updateSoldierOrder() {
    for (BattleSoldier* soldier : m_soldiers) soldier->updateSoldierOrder();
}

void BattleUnit::addEnemy(BattleUnit* enemy) {
    if (std::none_of(m_enemies.begin(), m_enemies.end(), [enemy](BattleUnit* each) { return each == enemy; }))
        m_enemies.emplace_back(enemy);
}

void BattleUnit::setSoldierRelation(BattleSoldier* soldier, BattleSoldier* enemy, bool mutual) {
    soldier->addOneEnemy(enemy);
    if (mutual) enemy->addOneEnemy(soldier);
}

void BattleUnit::clearSoldierRelation(BattleSoldier* soldier) {
    // The loop works on a copy, so that changes to the soldier's list cannot disturb it. Entries
    // are weak and can be null. Only the opponents are told to forget the soldier.
    const auto enemies = soldier->getEnemyList();
    for (BattleSoldier* enemy : enemies)
        if (enemy) enemy->removeEnemy(soldier);
}

void BattleUnit::shootAgain(float) {
    const auto stands = [](BattleUnit* enemy) { return enemy && enemy->bhero->currForces >= 1; };
    if (m_state != SOLDIER_ATTACK || std::none_of(m_enemies.begin(), m_enemies.end(), stands)) return;
    // Without forces of its own the unit is done shooting, so the timer ends. In the cases above
    // it keeps running, as a later step can bring the attack state or a new enemy.
    if (bhero->currForces < 1) return unschedule(&BattleUnit::shootAgain);
    for (BattleSoldier* soldier : m_soldiers)
        if (soldier->getStatus() == SOLDIER_ATTACK) soldier->playAnimation(SOLDIER_ATTACK, CCMathUtils::getRandom(0, 0.5f), nullptr, 1);
}

// Steps of the battle report that concern this unit

void BattleUnit::handleBattleResult(Object* result) {
    auto* step = dynamic_cast<BattleResult*>(result);
    if (!step || !scene()) return;
    const bool acts = is(step->actorSide, step->actorKind, step->actorIndex);
    const bool isTarget = is(step->targetSide, step->targetKind, step->targetIndex);
    if (step->op == "mv" && acts) moveToEnemy(*step);
    // A step that has just hurt this unit must not be counted again if it is delivered twice.
    if (step == m_currBattleResult.get()) return;
    if (step->op == "gj" && acts) {
        attack(*step);
    } else if (step->op == "gj" && isTarget) {
        // The whole loss counts towards death at once, while the single hits wait until
        // updateSequenceIndex() lands them.
        suffer(step, step->total);
        m_hitsToLand.insert(m_hitsToLand.end(), step->hurtList.begin(), step->hurtList.end());
    } else if ((step->op == "jn" || step->op == "xj") && isTarget) {
        sufferAtOnce(step);
    } else if (step->op == "sk" && acts) {
        showLabel(" sk skillId:" + step->refId, 0, 100);
        playAnimation(SOLDIER_ATTACK, nullptr, 1, 0);
    } else if (step->op == "sk") {
        handleSkill(step);
    }
}

void BattleUnit::moveToEnemy(const BattleResult& step) {
    m_attackPos = {step.attackPos.gridX + 5 * position, step.attackPos.gridY};
    const BattleUnit* target = scene()->getUnitByIndex(step.targetSide, step.targetIndex);
    if (!target) return;
    const float time = step.duration * BattleScene::stepTime * data()->battleSpeed;
    for (std::size_t i = 0; i < std::min(m_soldiers.size(), target->m_soldiers.size()); ++i) {
        BattleSoldier *own = m_soldiers[i], *enemy = target->m_soldiers[i];
        const Point here = own->getSoldierPosition(), there = enemy->getSoldierPosition();
        // The goal is halfway to the enemy, moved sideways by 50 points per position. From (100,
        // 200) to an enemy at (300, 600), position 1 gives (200, 400) + (50, 0) = (250, 400), and
        // 200 <= 600 selects Upwards.
        own->movePoint((here + there) / 2 + Point(laneWidth * position, 0), time, 0,
                       here.y <= there.y ? BattleSoldier::Upwards : BattleSoldier::Downwards);
        own->addOneEnemy(enemy);
    }
}

void BattleUnit::attack(const BattleResult& step) {
    m_state = SOLDIER_ATTACK;
    if (BattleUnit* target = scene()->getUnitByIndex(step.targetSide, step.targetIndex)) {
        addEnemy(target);
        for (std::size_t i = 0; i < std::min(m_soldiers.size(), target->m_soldiers.size()); ++i)
            setSoldierRelation(m_soldiers[i], target->m_soldiers[i], true);
    }
    // The other types only get their state and opponents here. shootAgain() needs both before it
    // repeats an archer's shots.
    if (m_type != BattleSoldier::Catapult && m_type != BattleSoldier::Tower) return;
    playAnimation(SOLDIER_ATTACK, nullptr, 1, 0);
    const int labels = m_type == BattleSoldier::Tower ? 2 : 1;
    for (int i = 0; i < labels; ++i) showLabel("jianTa:" + std::to_string(step.total), 40, 50);
}

void BattleUnit::suffer(BattleResult* step, int loss) {
    m_currBattleResult = step;
    m_accumulatedLoss += loss;
    // A step of round 4 with duration 3 raises this to at least 7, so that the unit does not fall
    // while the attack on it is still being shown.
    m_lastRound = std::max(m_lastRound, step->round + step->duration);
}

// Applies the loss at once. Unlike suffer(), it leaves `m_lastRound` alone, so the step does not
// postpone the unit's death.
void BattleUnit::sufferAtOnce(BattleResult* step) {
    m_currBattleResult = step;
    m_accumulatedLoss += step->total;
    showLabel(step->op == "jn" ? "skillId:" + step->refId : "xj:" + step->refId + "  value:" + std::to_string(step->total), 0, 100);
    lose(step->total);
}

void BattleUnit::handleSkill(BattleResult* step) {
    for (const SkillHurtResult& hit : step->skillhHurtEffs) {
        if (!is(hit.side, hit.kind, hit.index)) continue;
        suffer(step, hit.value);
        lose(hit.value);
    }
}

void BattleUnit::updateSequenceIndex(Object*) {
    // Steps are counted here, not read from the notification, so the unit must be observing from
    // the first one on to agree with `landStep`.
    ++m_step;
    // Hits for later steps move to the front and stay, the rest land now. With hits for steps 5
    // and 7, step 5 takes the first off the forces and keeps the second.
    const auto landed =
        std::stable_partition(m_hitsToLand.begin(), m_hitsToLand.end(), [this](auto& hit) { return hit.landStep > m_step; });
    for (auto hit = landed; hit != m_hitsToLand.end(); ++hit) lose(hit->value);
    m_hitsToLand.erase(landed, m_hitsToLand.end());

    if (m_step < m_lastRound || m_accumulatedLoss < bhero->initForces) return;
    for (BattleSoldier* soldier : m_soldiers) {
        if (soldier->checkSoldierDie()) continue;
        clearSoldierRelation(soldier);
        soldier->playSoldierDie(CCMathUtils::getRandom(0, 1.3f));
    }
    // Brings the forces to zero even if the landed hits do not add up to them.
    bhero->currForces = 0;
}

// Display of losses

void BattleUnit::lose(int amount) {
    // A negative amount takes nothing off, and the forces stop at 0: a loss of 50 from 30 leaves
    // 0. This comes before the check below, so the forces are right even when no number can be
    // shown.
    bhero->currForces = std::max(0, bhero->currForces - std::max(0, amount));
    if (m_soldiers.empty() || !scene()) return;
    SoldierHpAni* number = SoldierHpAni::create(side);
    number->setBatchNode(scene()->getBloodNode());
    soldierNode->addChild(number, labelDepth);
    const Point point = m_soldiers.front()->getCurrentPosition() + Point(CCMathUtils::getRandomInt(-40, 40), 0);
    number->setLose(0, -amount, point, CCMathUtils::getRandom(0, 0.3f));
}

void BattleUnit::showLabel(const std::string& text, float below, float rise) {
    if (m_soldiers.empty()) return;
    CCLabelZD* label = CCLabelZD::create(text, 22);
    label->setPosition(m_soldiers.front()->getCurrentPosition() - Point(0, below));
    soldierNode->addChild(label, labelDepth);
    // The label rises for one second, rests for one, fades for one and then removes itself.
    label->runAction(Sequence::create(MoveBy::create(1, {0, rise}), DelayTime::create(1), FadeOut::create(1), RemoveSelf::create()));
}

}
