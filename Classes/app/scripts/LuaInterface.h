#pragma once

#include "Classes/view/hud/UIComponent.h"

namespace game {

/// A way into the gold store. Scripts are not offered it.
class LuaInterface {
public:
    static LuaInterface* getInstance() {
        static LuaInterface instance;
        return &instance;
    }
    void luaGoldBuyPanel() { hud()->showGoldBuyPanel(); }
};

}
