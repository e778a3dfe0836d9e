#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace engine::etc1 {

/// Brightness modifiers. Each half of a block selects one of these rows. Each of its pixels adds one of the row's two values to the colour
/// of the half, or subtracts it.
inline constexpr int steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

/// Returns the number of bytes of an ETC1 image: eight for each 4 × 4 pixels. ETC1 has no opacity.
std::size_t sizeOf(int width, int height);
/// Returns opaque RGBA pixels. `blocks` must have at least `sizeOf(width, height)` bytes.
std::vector<std::uint8_t> decode(const std::string& blocks, int width, int height);

}
