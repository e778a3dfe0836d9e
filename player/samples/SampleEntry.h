#pragma once

#include "Classes/app/ViewTable.h"

namespace game {

/// Adds an entry to the view table that is only for opening a sample: `ViewTable::isA` is always false for its name.
struct SampleEntry {
    SampleEntry(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), nullptr, std::move(open), dialog});
    }
};

}
