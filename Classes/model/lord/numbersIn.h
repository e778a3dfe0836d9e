#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

/// The whole numbers of a list in a table's row, filled up with 0 to at least so many.
inline std::vector<int> numbersIn(const std::string& list, const char* separator, std::size_t atLeast = 0) {
    std::vector<int> numbers;
    for (const std::string& piece : CCCommonUtils::splitString(list, separator)) numbers.push_back(text::toInt(piece));
    if (numbers.size() < atLeast) numbers.resize(atLeast);
    return numbers;
}

}
