#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A goal of a new player's first days, with its row of the table "threedays" and the player's progress.
class ThreeDaysInfo : public Object {
public:
    static ThreeDaysInfo* create();
    void parse(const Dictionary* row);
    void parseServerDic(const Object* state);

    std::string id, dialog, dialogId, icon, rewardIcon;
    int rewardnum = 0;
    /// Hints on how to reach the goal.
    std::vector<std::string> dialogTexts;
    bool finish = false, receive = false;
    std::int64_t progress = 0, aim = 0;
};

}
