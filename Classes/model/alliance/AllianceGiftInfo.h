#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A gift for all members of the alliance. Unused in the game.
class AllianceGiftInfo : public Object {
public:
    void updateInfo(const Dictionary* row);

    std::string id, icon, desc, name, giftId;
    int giftType = 0, giftLevel = 0, item = 0, exp = 0, para = 0;
    int valid = 0;  // 0 once the gift has been opened
    double timeLeft = 0;
};

}
