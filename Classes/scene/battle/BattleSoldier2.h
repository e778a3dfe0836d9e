/*
 * Declares a soldier made of a node and a separate sprite: the node carries the timers, and the
 * sprite sits in the batch node and holds position, scale and mirroring. init() must succeed
 * before the soldier is placed or animated, because it creates the sprite.
 */
#pragma once

#include "Classes/scene/battle/soldierFrames.h"

namespace game {

/// Decorative soldier. Unused in the game.
class BattleSoldier2 : public Node {
public:
    static BattleSoldier2* create(Node* batchNode, Node* parentNode, int kind, int variant, const std::string& prefix,
                                  const std::string& direction, bool big);
    bool init(Node* batchNode, Node* parentNode, int kind, const SoldierLook& look, bool big);

    void playAnimation(int status, float delay, Callback* done, int loops);
    void changeDirect(const std::string& direction, bool play);
    void moveToPosition(const std::vector<Point>& points, float delay, float speed);
    /// Fades the soldier out.
    void removeFromBatchNode(float fadeTime);
    void playDie();

    void setSoldierPosition(Point point) { m_iconSpr->setPosition(point); }
    Point getSoldierPosition() const { return m_iconSpr->getPosition(); }
    void setSprScale(float scale) { m_iconSpr->setScale(scale); }
    std::size_t getNextPointIndex() const { return m_next; }

private:
    using Node::init;
    void delayPlayAnimation(float = 0);
    void playAttack(float = 0);
    void startWalking(float) { walkOn(); }
    void walkOn();

    SoldierLook m_look;
    int m_status = SOLDIER_STAND, m_kind = 0, m_loops = endlessLoops;
    std::vector<Point> m_path;
    // Index of the next point to walk to. It advances when a leg starts, so it is already 1 during
    // the first leg.
    std::size_t m_next = 0;
    float m_speed = 0;
    Ref<Callback> m_completeFun;
    Ref<Sprite> m_iconSpr;
    Weak<Node> m_pNode;
};

}
