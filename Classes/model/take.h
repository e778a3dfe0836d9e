/*
 * Updates members from a dictionary without losing values that it leaves out. The member's type
 * selects the overload and thereby the getter. Because the member is passed by a non-const
 * reference, its type must match an overload exactly: a `short`, for example, does not compile.
 */
#pragma once

#include <cstdint>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Replaces a member by the value under the key, if the dictionary has one.
inline void take(const Dictionary* data, const std::string& key, int& member) {
    if (data->has(key)) member = data->intForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, std::int64_t& member) {
    if (data->has(key)) member = data->longForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, double& member) {
    if (data->has(key)) member = data->doubleForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, float& member) {
    if (data->has(key)) member = data->floatForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, bool& member) {
    if (data->has(key)) member = data->boolForKey(key);
}
inline void take(const Dictionary* data, const std::string& key, std::string& member) {
    if (data->has(key)) member = data->stringForKey(key);
}

}
