#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A goal of a new player's first days: its row of the table "threedays", and how far it has come.
class ThreeDaysInfo : public Object {
public:
    static ThreeDaysInfo* create();
    void parse(const Dictionary* row);
    void parseServerDic(const Object* state);

    std::string id, dialog, dialogId, icon, rewardIcon;
    int rewardnum = 0;
    /// Hints on how to get there.
    std::vector<std::string> dialogTexts;
    bool finish = false, receive = false;
    std::int64_t progress = 0, aim = 0;
};

}
