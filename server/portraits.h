#pragma once

#include <iterator>

namespace server {

/// The answers to named commands name a lord's picture, where the wire numbers it.
inline const char* portraitName(int number) {
    constexpr const char* names[] = {"g044", "g044", "g024", "g026", "g041", "g015", "g032", "g008", "g038", "g012", "g007", "g045"};
    return names[std::size_t(number) % std::size(names)];
}

}
