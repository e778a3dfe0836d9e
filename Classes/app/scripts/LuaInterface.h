#pragma once

#include "Classes/view/hud/UIComponent.h"

namespace game {

/// Opens the gold store. Unused in the game.
class LuaInterface {
public:
    static LuaInterface* getInstance() {
        static LuaInterface instance;
        return &instance;
    }
    void luaGoldBuyPanel() { hud()->showGoldBuyPanel(); }
};

}
