#pragma once

// Pictures and animations of soldiers, for `BattleSoldier` and `BattleSoldier2`.

#include "Classes/engine.h"

namespace game {

enum SoldierStatus { SOLDIER_STAND = 0, SOLDIER_MOVE = 1, SOLDIER_ATTACK = 2, SOLDIER_HURT = 3, SOLDIER_DIE = 4 };
constexpr int endlessLoops = -1;

/// Describes which pictures a soldier uses. A picture's name consists of prefix, variant, direction, action and index, such as
/// "a010_0_N_attack_0.png".
struct SoldierLook {
    std::string prefix;
    int variant = 0;
    std::string direction;

    std::string frameName(const char* action, int index) const;
    /// Plays the animation for `status`. It replaces the sprite's previous animation, but no other actions.
    void play(Sprite* sprite, int status, int loops, Callback* done) const;
};

/// Returns the direction from one point to another in whole degrees, from 0 to 359. 0 is to the right, 90 upwards.
int headingOf(Point from, Point to);

}
