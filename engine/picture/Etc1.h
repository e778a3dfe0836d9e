#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace engine::etc1 {

/// How far a pixel's brightness may stand from its half's colour: a little or a lot, either way.
inline constexpr int steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

/// Eight bytes for each 4 × 4 pixels, rows from the top. Without opacity.
std::size_t sizeOf(int width, int height);
/// Opaque RGBA. The blocks must fill the size.
std::vector<std::uint8_t> decode(const std::string& blocks, int width, int height);

}
