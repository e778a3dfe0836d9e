#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A small task that the city brings up: to be answered, and later to be picked up.
class AffairInfo : public Object {
public:
    static AffairInfo* create();
    bool init() { return true; }
    void parse(const Dictionary* data);

    std::string id, uid;
    std::string reward;  // "resource;amount|…"
    int type = 0;
    int rewardTime = 0;  // local time; 0 until it is answered
    int cost = 0;        // gold for the special answer
    int color = 0, rewardCd = 0;
    int option = 0;  // 1 offers the special answer
};

}
