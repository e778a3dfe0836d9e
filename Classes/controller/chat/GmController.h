#pragma once

#include "Classes/engine.h"

namespace game {

/// Stores whether the next log-in is a game master's visit to another server.
class GmController : public Object {
public:
    static GmController* getInstance() {
        static auto* s_instance = new GmController;
        return s_instance;
    }

    int gmLogin = 0;
};

}
