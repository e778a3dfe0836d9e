#pragma once

#include "Classes/engine.h"

namespace game {

/// Stores whether the next `LoginCommand`, which the game does not send, is a game master's visit to another server.
class GmController : public Object {
public:
    static GmController* getInstance() {
        static auto* s_instance = new GmController;
        return s_instance;
    }

    int gmLogin = 0;
};

}
