#pragma once

#include <iterator>

namespace server {

/// Returns the name of the portrait with this number: the answers to named commands use names, the binary protocol numbers.
inline const char* portraitName(int number) {
    constexpr const char* names[] = {"g044", "g044", "g024", "g026", "g041", "g015", "g032", "g008", "g038", "g012", "g007", "g045"};
    return names[std::size_t(number) % std::size(names)];
}

}
