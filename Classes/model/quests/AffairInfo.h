#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A small task in the city: the player chooses an answer, and collects the reward later. No screen of the game shows it.
class AffairInfo : public Object {
public:
    static AffairInfo* create();
    bool init() { return true; }
    void parse(const Dictionary* data);

    std::string id, uid;
    std::string reward;  // "resource;amount|…"
    int type = 0;
    int rewardTime = 0;  // when the reward is ready, in the device's time zone; 0 until the player has answered
    int cost = 0;        // gold for the special answer
    int color = 0, rewardCd = 0;
    int option = 0;  // 1: the special answer is offered, 0: only the usual ones
};

}
