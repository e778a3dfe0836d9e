#include "engine/picture/Etc1.h"

#include <algorithm>

namespace engine::etc1 {

namespace {

constexpr int side = 4, blockSize = 8;

int blocksAlong(int pixels) { return (pixels + side - 1) / side; }

/// Block of 4 × 4 pixels. Each half of the block has a colour and a row of `steps`; each pixel has one of the row's values and a sign.
class Block {
public:
    explicit Block(const char* bytes) {
        for (int i = 0; i < blockSize; ++i) m_bits = m_bits << 8 | static_cast<unsigned char>(bytes[i]);
        m_isDivided = bits(32, 1);
        for (int channel = 0; channel < 3; ++channel) readColours(channel, 56 - 8 * channel);
        m_steps[0] = steps[bits(37, 3)];
        m_steps[1] = steps[bits(34, 3)];
    }

    void put(int x, int y, std::uint8_t* rgba) const {
        const int half = (m_isDivided ? y : x) / 2, index = x * side + y;
        const int size = m_steps[half][bits(index, 1)], step = bits(index + 16, 1) ? -size : size;
        for (int channel = 0; channel < 3; ++channel)
            rgba[channel] = static_cast<std::uint8_t>(std::clamp(m_colours[half][channel] + step, 0, 255));
        rgba[3] = 255;
    }

private:
    int bits(int lowest, int count) const { return static_cast<int>(m_bits >> lowest & ((1u << count) - 1)); }

    /// Reads one channel of the block's two colours. Either both have 4 bits, or the first has 5 bits and the second is stored as a
    /// difference of 3 bits.
    void readColours(int channel, int lowest) {
        if (!bits(33, 1)) {
            m_colours[0][channel] = bits(lowest + 4, 4) * 17;
            m_colours[1][channel] = bits(lowest, 4) * 17;
            return;
        }
        const int first = bits(lowest + 3, 5), way = bits(lowest, 3), second = (first + (way < 4 ? way : way - 8)) & 31;
        m_colours[0][channel] = first << 3 | first >> 2;
        m_colours[1][channel] = second << 3 | second >> 2;
    }

    std::uint64_t m_bits = 0;
    bool m_isDivided = false;  // true if the block is divided into an upper and a lower half, false for a left and a right half
    int m_colours[2][3] = {};
    const int* m_steps[2] = {};
};

}

std::size_t sizeOf(int width, int height) {
    return static_cast<std::size_t>(blocksAlong(width)) * static_cast<std::size_t>(blocksAlong(height)) * blockSize;
}

std::vector<std::uint8_t> decode(const std::string& blocks, int width, int height) {
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    const char* next = blocks.data();
    for (int top = 0; top < height; top += side) {
        for (int left = 0; left < width; left += side, next += blockSize) {
            const Block block(next);
            for (int y = top; y < std::min(top + side, height); ++y) {
                std::uint8_t* row = pixels.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width) * 4;
                for (int x = left; x < std::min(left + side, width); ++x)
                    block.put(x - left, y - top, row + static_cast<std::size_t>(x) * 4);
            }
        }
    }
    return pixels;
}

}
