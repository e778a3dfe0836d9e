#pragma once

// Functions that read and fill arrays and dictionaries. Shorthand.h contains the most common ones.

#include <initializer_list>
#include <string>

#include "Classes/Ext/numbers.h"
#include "Classes/engine.h"

namespace game {

inline Array* arrayOf(std::initializer_list<Object*> objects) {
    Array* array = Array::create();
    for (Object* object : objects) array->addObject(object);
    return array;
}

inline int intOr(const Dictionary* row, const std::string& key, int missing) { return row->has(key) ? row->intForKey(key) : missing; }

/// Returns the text of a `String`, or "" for any other object.
inline std::string textOf(Object* object) {
    const auto* text = dynamic_cast<String*>(object);
    return text ? text->getCString() : "";
}

}
