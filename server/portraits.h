#pragma once

#include <iterator>

namespace server {

/// Returns the name of the portrait with this number. Answers to named commands contain the name; the binary protocol uses the number.
inline const char* portraitName(int number) {
    constexpr const char* names[] = {"g044", "g044", "g024", "g026", "g041", "g015", "g032", "g008", "g038", "g012", "g007", "g045"};
    return names[std::size_t(number) % std::size(names)];
}

}
