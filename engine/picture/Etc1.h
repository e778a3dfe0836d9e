#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace engine::etc1 {

/// Brightness steps of ETC1. Each half of a block of 4 × 4 pixels uses one row of this table. The colour of a pixel is the colour of its
/// half, plus or minus one of the row's two values.
inline constexpr int steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

/// Returns the number of bytes of an ETC1 image: eight for each 4 × 4 pixels. ETC1 has no opacity.
std::size_t sizeOf(int width, int height);
/// Decodes an ETC1 image to opaque RGBA pixels. `blocks` must have at least `sizeOf(width, height)` bytes.
std::vector<std::uint8_t> decode(const std::string& blocks, int width, int height);

}
