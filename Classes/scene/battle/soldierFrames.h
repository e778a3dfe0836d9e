#pragma once

// The pictures of a soldier, for both kinds of soldier sprites.

#include "Classes/engine.h"

namespace game {

enum SoldierStatus { SOLDIER_STAND = 0, SOLDIER_MOVE = 1, SOLDIER_ATTACK = 2, SOLDIER_HURT = 3, SOLDIER_DIE = 4 };
constexpr int endlessLoops = -1;

/// Names a soldier's pictures, as in "a010_0_N_attack_0.png".
struct SoldierLook {
    std::string prefix;
    int variant = 0;
    std::string direction;

    std::string frameName(const char* action, int index) const;
    /// Takes the place of the sprite's former animation, and leaves its other actions alone.
    void play(Sprite* sprite, int status, int loops, Callback* done) const;
};

/// Whole degrees from 0 to 359.
int headingOf(Point from, Point to);

}
