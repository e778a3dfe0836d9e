#pragma once

#include <cstdint>
#include <cstdlib>
#include <string>

#include "engine/base/Geometry.h"

namespace engine {

/// Converts text of the form "rrggbbaa" to a colour; returns `otherwise` for text of another length.
inline Color4F colorOf(const std::string& text, Color4F otherwise = {}) {
    if (text.size() != 8) return otherwise;
    const auto rgba = static_cast<std::uint32_t>(std::strtoul(text.c_str(), nullptr, 16));
    const auto part = [rgba](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

}
