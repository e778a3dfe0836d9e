#pragma once

#include <string>

#include "engine/base/Utf8.h"

namespace game {

/// Functions that measure and cut UTF-8 texts by characters, not bytes.
class Utf8Utils {
public:
    static int strlen(const std::string& text) { return static_cast<int>(engine::utf8::length(text)); }
    static std::string utf8sub(const std::string& text, int first, int count) {
        return first < 0 || count <= 0 ? "" : engine::utf8::substr(text, first, count);
    }
};

}
