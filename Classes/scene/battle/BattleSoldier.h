#pragma once

#include "Classes/scene/battle/soldierFrames.h"

namespace game {

/// Soldier of a unit in a replay: walks, turns to enemies, fights and dies. It is drawn in `batchNode`.
class BattleSoldier : public Node {
public:
    enum Kind { Archer = 3, Catapult = 4, Tower = 100 };
    /// Values for the `rule` of `movePoint`. Each one shifts the target if necessary, so that the soldier moves at least slightly upwards
    /// or downwards. With any other value, the target is not shifted.
    enum DirectionRule { Upwards = 1, Downwards = 2 };

    static BattleSoldier* create(Node* batchNode, Node* parentNode, int soldierId, int side, bool replay);
    bool init(Node* batchNode, Node* parentNode, int soldierId, int side, bool replay);
    void onEnter() override;
    void destory();

    /// Plays the animation `loops` times, or forever if `loops` is `endlessLoops`. With 0, an archer or a tower attacks once, and all other
    /// animations repeat forever.
    void playAnimation(int status, float delay, Callback* done, int loops);
    void movePoint(Point point, float time, float delay, int rule);
    void playSoldierDie(float delay);
    void updateSoldierOrder();
    void resetDirection();
    void setSoldierPosition(Point point);
    /// Returns the last position or target that was set.
    Point getSoldierPosition() const { return m_point; }
    Point getCurrentPosition() const { return checkSoldierDie() ? m_point : m_container->getPosition(); }
    bool checkSoldierDie() const { return m_status == SOLDIER_DIE; }
    int getStatus() const { return m_status; }

    void addOneEnemy(BattleSoldier* enemy);
    void addArrayToEnemy(const std::vector<Ref<BattleSoldier>>& enemies);
    void removeEnemy(const BattleSoldier* enemy);
    const std::vector<Weak<BattleSoldier>>& getEnemyList() const { return m_enemies; }

    int positionNumber = 0;
    std::string name;

private:
    using Node::init;
    static std::string getDirection(Point from, Point to);
    bool shootsArrows() const { return m_kind == Archer || m_kind == Tower; }
    bool isEnemy(const BattleSoldier* soldier) const;
    BattleSoldier* livingEnemy() const;
    bool turnToEnemy();
    void delayPlayAnimation(float = 0);
    void delayAttack(float);
    void playMove(float);
    void playAttack();
    void clearEnemy(float);
    void fadeAway();

    SoldierLook m_look;
    Point m_point;
    float m_moveTime = 0;
    int m_status = SOLDIER_STAND, m_kind = 0, m_loops = 0;
    Ref<Callback> m_completeFun;
    Ref<Node> m_container;
    Ref<Sprite> m_iconSpr;
    Weak<Node> m_pNode;
    std::vector<Weak<BattleSoldier>> m_enemies;
};

}
