/*
 * Joins the data of a unit, `bhero`, with the soldier that plays it on screen. Once set up, the
 * unit follows the battle notifications on its own between onEnter() and onExit(). It owns its
 * soldiers until destory(), but holds opposing units weakly, so those entries can become null.
 */
#pragma once

#include "Classes/model/troops/BattleObjectManager.h"
#include "Classes/scene/battle/BattleSoldier.h"

namespace game {

class BattleScene;

/// Troop unit or general in a replay. Plays those steps of the report that concern it. A single soldier represents the whole unit.
class BattleUnit : public Node {
public:
    static BattleUnit* create();
    /// Creates the unit's soldier. Must be called after the public members have been set.
    void initData();
    void onEnter() override;
    void onExit() override;
    void destory();

    void playAnimation(int status, Callback* done, int loops, float delay);
    void updateSoldierOrder();
    void handleBattleResult(Object* result);
    void updateSequenceIndex(Object*);
    void addEnemy(BattleUnit* enemy);
    static void setSoldierRelation(BattleSoldier* soldier, BattleSoldier* enemy, bool mutual);
    static void clearSoldierRelation(BattleSoldier* soldier);

    bool isOneGrid(BattleGrid cell) const;
    bool isSpical() const;
    int getAttackGap() const { return m_attackGap; }
    int getType() const { return m_type; }
    const std::vector<Ref<BattleSoldier>>& getSoldiers() const { return m_soldiers; }

    int side = 0, position = 0;
    bool isGeneral = false;
    Point startPoint;
    Weak<Node> soldierNode;
    Ref<BattleHero> bhero;

private:
    BattleScene* scene() const;
    // `isGeneral` is compared as a number: kind 1 means a general and kind 0 troops, so that both
    // can use the same index.
    bool is(int otherSide, int kind, int index) const { return otherSide == side && kind == isGeneral && index == position; }
    void moveToEnemy(const BattleResult& step);
    void attack(const BattleResult& step);
    void suffer(BattleResult* step, int loss);
    void sufferAtOnce(BattleResult* step);
    void handleSkill(BattleResult* step);
    void lose(int amount);
    void showLabel(const std::string& text, float below, float rise);
    void shootAgain(float);

    int m_type = 0, m_rows = 2, m_columns = 1, m_attackGap = 0;
    int m_state = SOLDIER_STAND, m_step = 0, m_lastRound = 0;
    // Includes hits that still wait in `m_hitsToLand`, so it can run ahead of the drop in forces.
    double m_accumulatedLoss = 0;
    // Centre of the 5 by 5 cells that isOneGrid() accepts. It is set by the unit's first move.
    BattleGrid m_attackPos{-1, -1};
    Ref<BattleResult> m_currBattleResult;
    std::vector<Ref<BattleSoldier>> m_soldiers;
    std::vector<Weak<BattleUnit>> m_enemies;
    std::vector<SequenceResult> m_hitsToLand;
};

}
