#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

/// Returns the integers in a list from a configuration table, padded with zeros to at least `atLeast` elements.
inline std::vector<int> numbersIn(const std::string& list, const char* separator, std::size_t atLeast = 0) {
    std::vector<int> numbers;
    for (const std::string& piece : CCCommonUtils::splitString(list, separator)) numbers.push_back(text::toInt(piece));
    if (numbers.size() < atLeast) numbers.resize(atLeast);
    return numbers;
}

}
