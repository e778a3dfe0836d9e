#pragma once

#include "Classes/app/ViewTable.h"

namespace game {

/// Enters a view that the game's library does not enter itself, since it takes made-up data to fill it. The game cannot
/// ask for it by name. An `EnterView` in this folder lets the tests ask, but still not the game on a phone.
struct EnterSample {
    EnterSample(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), nullptr, std::move(open), dialog});
    }
};

}
