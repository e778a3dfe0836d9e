#pragma once

#include "Classes/app/ViewTable.h"

namespace game {

/// Adds an entry to the view table for a view that needs sample data and that the game does not register itself. `ViewTable::isA`
/// is always false for such a view.
struct SampleEntry {
    SampleEntry(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), nullptr, std::move(open), dialog});
    }
};

}
