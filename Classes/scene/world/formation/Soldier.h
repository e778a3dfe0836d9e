#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

struct MarchInfo;

/// One figure of a march's formation: it walks, runs into the fight, attacks and dies. A tap on the figure shows its march.
class Soldier : public Object, public TouchDelegate {
public:
    enum Kind { Footman = 1, Rider = 2, Archer = 3, Chariot = 4 };
    enum State { Walking = 0, Attacking = 1, Dead = 2 };

    /// `direction` is the opposite of the direction in which the figure walks, in degrees.
    static Soldier* create(Sprite* holder, int kind, float direction, Point position, const MarchInfo& march, int row, int col);
    bool init(Sprite* holder, int kind, float direction, Point position, const MarchInfo& march);
    /// Shows the figure when it reaches the start of its route.
    void update(float seconds) override;
    /// Stops the figure's timers, actions and touch handling.
    void soldierDelete();

    void walk();
    void attack();
    /// Runs along the path, then attacks. The path's points are relative to the march's position.
    void spreadTo(std::vector<Point> path);
    void playDeadAni(float delay);
    void dead(float = 0);

    void setDirection(float direction);
    void setPos(Point position);
    Point getCurrentPos() const { return m_sprite->getPosition(); }
    void setZorder(int order);
    State getState() const { return m_state; }
    Sprite* getSprite() const { return m_sprite; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    bool isHit(Touch* touch) const;
    void resetAnimate();
    /// Returns the animation for this state and direction, and mirrors the sprite if the direction requires it.
    Action* getAnimate(float direction, State state);
    void runNextLeg();

    Ref<Sprite> m_sprite, m_holder;
    std::string m_marchId;
    Point m_wayStart, m_wayEnd, m_position;
    std::vector<Point> m_path;
    int m_kind = Footman;
    float m_direction = 0;
    State m_state = Walking;
};

}
