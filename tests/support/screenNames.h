#pragma once

#include <algorithm>
#include <cctype>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "Classes/app/ViewTable.h"

namespace game {

/// Returns the names of all entries of the view table, for tests that open each screen.
inline std::vector<std::string> screenNames() {
    std::vector<std::string> names;
    for (const ViewTable::Entry* entry : ViewTable::all()) names.push_back(entry->name);
    return names;
}

/// Names a test case after its screen, so that --gtest_filter='*/TipsView' runs only that screen.
inline std::string caseOfScreen(const testing::TestParamInfo<std::string>& info) {
    std::string name = info.param;
    std::replace_if(
        name.begin(), name.end(), [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name;
}

}
