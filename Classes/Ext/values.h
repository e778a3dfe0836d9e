#pragma once

// Small ways into and out of arrays and dictionaries, beyond those of Shorthand.h.

#include <algorithm>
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

/// A point in time as the model keeps it. Its clock ends in 2038, as the protocol's does: what comes later never comes.
inline int worldSeconds(double seconds) {
    constexpr double last = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(seconds, -last, last));
}

/// "" for whatever is not a text.
inline std::string textOf(Object* object) {
    const auto* text = dynamic_cast<String*>(object);
    return text ? text->getCString() : "";
}

}
