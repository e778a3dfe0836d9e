#pragma once

#include "Classes/engine.h"

namespace game {

/// An arrow that flies in an arc. Unused in the game.
class Arrow : public Object {
public:
    static Arrow* create(Node* parent);
    bool init(Node* parent);
    void attack(Point from, Point to, float seconds);
    void update(float seconds) override;

private:
    void land();
    Ref<Sprite> m_sprite;
    Point m_last;
};

/// A stone that is thrown at a tile. Unused in the game.
class RockAni : public Object {
public:
    static RockAni* create(Node* parent, int kind, int tile);
    bool init(Node* parent, int kind, int tile);
    void attack(Point from, Point to, float seconds, bool isArc);

private:
    void land();
    Ref<Sprite> m_sprite;
    int m_kind = 0, m_tile = 0;
};

}
