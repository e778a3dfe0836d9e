#pragma once

// Small ways into and out of arrays and dictionaries, beyond those of Shorthand.h.

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <limits>
#include <string>

#include "Classes/engine.h"

namespace game {

inline Array* arrayOf(std::initializer_list<Object*> objects) {
    Array* array = Array::create();
    for (Object* object : objects) array->addObject(object);
    return array;
}

inline int intOr(const Dictionary* row, const std::string& key, int missing) { return row->has(key) ? row->intForKey(key) : missing; }

/// A price, an amount or a time that was reckoned from the server's numbers, without its fraction. One that no `int` holds
/// becomes the nearest that it does.
inline int wholeNumber(double number) {
    constexpr double most = std::numeric_limits<int>::max();
    return std::isnan(number) ? 0 : static_cast<int>(std::clamp(number, -most, most));
}

/// The same for what outgrows an `int`, such as power.
inline std::int64_t largeNumber(double number) {
    constexpr double most = 9e18;
    return std::isnan(number) ? 0 : static_cast<std::int64_t>(std::clamp(number, -most, most));
}

// Sums and differences of such numbers.
inline int plus(double first, double second) { return wholeNumber(first + second); }
inline int minus(double first, double second) { return wholeNumber(first - second); }

/// A point in time as the model keeps it. Its clock ends in 2038, as the protocol's does: what comes later never comes.
inline int worldSeconds(double seconds) { return wholeNumber(seconds); }

/// "" for whatever is not a text.
inline std::string textOf(Object* object) {
    const auto* text = dynamic_cast<String*>(object);
    return text ? text->getCString() : "";
}

}
