#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class BattleUnit;
class CCLabelZD;
struct BattleHero;
struct BattlePlayer;
struct BattleResult;

/// Scene that replays a battle report round by round and then opens the result. In the game, only game masters can open it, and it replays
/// a sample report.
class BattleScene : public Layer, public LayoutOwner {
public:
    using Units = std::vector<Ref<BattleUnit>>;
    /// Duration of a round in seconds, at the slowest speed.
    static constexpr float stepTime = 0.8f;

    static BattleScene* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void destory();

    void goBackMainScene(Object* = nullptr, ControlEvent = {}) { closeBattle(); }
    void closeBattle();
    void replay(Object* = nullptr);
    void showBattleResult(float = 0);

    /// Returns the troop unit at this position of a side; null if there is none. Does not find generals.
    BattleUnit* getUnitByIndex(int side, int position) const;
    const Units& getArrAttackers() const { return m_troops[0]; }
    const Units& getArrDefenders() const { return m_troops[1]; }
    const Units& getAttGenerals() const { return m_generals[0]; }
    const Units& getDefGenerals() const { return m_generals[1]; }
    Node* getJianNode() const { return m_jianNode; }
    Node* getBloodNode() const { return m_bloodNode; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void setView();
    void initBattle();
    void addSide(const BattlePlayer* player, int side);
    BattleUnit* addUnit(BattleHero* hero, int side, bool general, Point start);
    void updateSequence(float seconds);
    void pairUnits(const BattleResult& attack);
    void showArmyForce();
    bool isAlive(int side) const;
    void checkEnd(float);
    void endBattle();
    void updateSoldierOrder(float);
    void setSpeed(float factor);
    void onX1click(Object*, ControlEvent) { setSpeed(1); }
    void onX2click(Object*, ControlEvent) { setSpeed(0.5f); }
    void onX3click(Object*, ControlEvent) { setSpeed(1.0f / 3); }

    CCSafeObject<Node> m_battleNode, m_soldierNode, m_forceNode, m_jianNode, m_bloodNode;
    CCSafeObject<CCLabelZD> m_sLabel;
    std::vector<CCSafeObject<Button>> m_speedButtons;
    Units m_troops[2], m_generals[2];  // indexed by side: 0 for the attackers, 1 for the defenders
    int m_step = 0;
    double m_time = 0;
};

}
