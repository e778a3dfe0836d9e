#pragma once

#include "Classes/app/ViewTable.h"

namespace game {

/// Adds an entry to the view table for a view that needs sample data and that the game does not register itself. `ViewTable::isA`
/// does not recognise such a view. It does recognise those that this folder registers with `EnterView`, but only in the desktop app
/// and the tests: phones do not have this folder.
struct EnterSample {
    EnterSample(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), nullptr, std::move(open), dialog});
    }
};

}
