#pragma once

// Projectiles and light effects of a battle.

#include "Classes/engine.h"

namespace game {

class BattleSoldier;

/// Returns the width or the height of `way`, whichever is larger, in whole points.
float longerSide(Point way);

/// Base class of projectiles, which remove themselves when they arrive.
class BaseSkill : public Node {
public:
    virtual void remove();
    void setCallback(Callback* done) { m_done = done; }

private:
    Ref<Callback> m_done;
};

/// Arrow or stone that flies in an arc. Unused in the game.
class GongJian2 : public BaseSkill {
public:
    static GongJian2* create(Node* parent, Point from, Point to, int variant, const std::string& frameName);
    bool init(Node* parent, Point from, Point to, const std::string& frameName);

private:
    using Node::init;
    void removeJian();
    Weak<Sprite> m_arrow;
};

/// Arrow of a soldier in a replay. Such arrows are not shown, so `create` always returns null.
class GongJianSkill : public BaseSkill {
public:
    static GongJianSkill* create(Node*, BattleSoldier* /*attacker*/, BattleSoldier* /*target*/, int /*variant*/) { return nullptr; }
};

/// Fireball that flies from one soldier to another. The caller has to add it to `ground`.
class FireballSkill : public BaseSkill {
public:
    static FireballSkill* create(Node* ground, BattleSoldier* attacker, BattleSoldier* target, int variant);
    bool init(Point from, Point to);

private:
    using Node::init;
};

/// Effect with blue rings around a unit. Unused in the game.
class BlueCircleStatus : public Sprite {
public:
    static BlueCircleStatus* create(Node* ground, Node* effectNode, int side);
    bool init(Node* effectNode, int side);

private:
    using Sprite::init;
};

/// Effect with rings around a giant. Unused in the game.
class JuRenStatus : public Sprite {
public:
    static JuRenStatus* create(Node* ground, Node* effectNode, int side);
    bool init(Node* effectNode);

private:
    using Sprite::init;
};

/// Plays the skills in a battle report. Unused in the game.
class SkillController {
public:
    static void playSkill(const std::string& /*skillId*/, const Array* /*results*/, Callback* done) {
        if (done) done->execute();
    }
};

}
