#pragma once

// What flies and glows in a battle.

#include "Classes/engine.h"

namespace game {

class BattleSoldier;

/// The longer of a way's two extents, in whole points.
float longerSide(Point way);

/// An effect that takes itself off the screen.
class BaseSkill : public Node {
public:
    virtual void remove();
    void setCallback(Callback* done) { m_done = done; }

private:
    Ref<Callback> m_done;
};

/// An arrow or a stone in an arc. Its sprite lives in the given parent, and the sprite's actions keep it alive.
class GongJian2 : public BaseSkill {
public:
    static GongJian2* create(Node* parent, Point from, Point to, int variant, const std::string& frameName);
    bool init(Node* parent, Point from, Point to, const std::string& frameName);

private:
    using Node::init;
    void removeJian();
    Weak<Sprite> m_arrow;
};

/// The arrow of a replay soldier, which is not shown: there is never one.
class GongJianSkill : public BaseSkill {
public:
    static GongJianSkill* create(Node*, BattleSoldier* /*attacker*/, BattleSoldier* /*target*/, int /*variant*/) { return nullptr; }
};

/// A ball of fire from one soldier to another; the caller adds it to the ground.
class FireballSkill : public BaseSkill {
public:
    static FireballSkill* create(Node* ground, BattleSoldier* attacker, BattleSoldier* target, int variant);
    bool init(Point from, Point to);

private:
    using Node::init;
};

/// Blue rings and snow around a unit.
class BlueCircleStatus : public Sprite {
public:
    static BlueCircleStatus* create(Node* ground, Node* effectNode, int side);
    bool init(Node* effectNode, int side);

private:
    using Sprite::init;
};

/// Rings and lights around a giant.
class JuRenStatus : public Sprite {
public:
    static JuRenStatus* create(Node* ground, Node* effectNode, int side);
    bool init(Node* effectNode);

private:
    using Sprite::init;
};

/// Plays the skills of a report. None has a look yet, so each is over at once.
class SkillController {
public:
    static void playSkill(const std::string& /*skillId*/, const Array* /*results*/, Callback* done) {
        if (done) done->execute();
    }
};

}
