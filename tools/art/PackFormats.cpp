#include "tools/art/PackFormats.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <iterator>
#include <limits>
#include <stdexcept>
#include <vector>

#include "engine/picture/Etc1.h"

namespace art {
namespace {

constexpr int side = 4;

std::string bigEnd(std::uint64_t value, int bytes) {
    std::string text;
    while (bytes--) text += static_cast<char>(value >> 8 * bytes);
    return text;
}

std::string littleEnd(std::uint32_t value) {
    std::string text = bigEnd(value, 4);
    return {text.rbegin(), text.rend()};
}

void write(const std::string& path, const std::string& contents) {
    if (!(std::ofstream(path, std::ios::binary) << contents)) throw std::runtime_error("cannot write " + path);
}

/// Colour of a pixel. `weight` is how closely the colour has to match: less for more transparent pixels.
struct Pixel {
    std::array<int, 3> colour{};
    int weight = 0;
};
using Pixels = std::array<Pixel, side * side>;  // pixels of a block, column by column

/// Encoded form of a block, and its difference from the original.
struct Attempt {
    std::uint64_t bits = 0;
    double error = std::numeric_limits<double>::max();
};

using Colour3 = std::array<int, 3>;

std::array<double, 3> meanOf(const Pixels& pixels, const std::vector<int>& members) {
    std::array<double, 3> sum{};
    double weight = 0;
    for (const int index : members) {
        const Pixel& pixel = pixels[static_cast<std::size_t>(index)];
        weight += pixel.weight;
        for (std::size_t i = 0; i < 3; ++i) sum[i] += pixel.colour[i] * pixel.weight;
    }
    for (double& part : sum) part /= std::max(weight, 1.0);
    return sum;
}

/// Finds the brightness modifier that fits a pixel best, and returns the pixel's two bits in the block. The bits are 16 places apart: one
/// selects the larger modifier, the other one a negative sign.
Attempt pick(const Pixel& pixel, int index, const Colour3& colour, const int (&steps)[2]) {
    Attempt best;
    for (std::uint64_t choice = 0; choice < 4; ++choice) {
        const int step = choice & 2 ? -steps[choice & 1] : steps[choice & 1];
        double error = 0;
        for (std::size_t i = 0; i < 3; ++i) error += std::pow(std::clamp(colour[i] + step, 0, 255) - pixel.colour[i], 2);
        if (error < best.error) best = {(choice & 1) << index | (choice >> 1) << (index + 16), error};
    }
    return {best.bits, best.error * pixel.weight};
}

/// Encodes one half of a block with the row of modifiers that fits best. `place` is the position of the bits that contain the index of that
/// row.
Attempt half(const Pixels& pixels, const std::vector<int>& members, const Colour3& colour, int place) {
    Attempt best;
    for (std::uint64_t number = 0; number < 8; ++number) {
        Attempt attempt{number << place, 0};
        for (const int index : members) {
            const Attempt picked = pick(pixels[static_cast<std::size_t>(index)], index, colour, engine::etc1::steps[number]);
            attempt.bits |= picked.bits;
            attempt.error += picked.error;
        }
        if (attempt.error < best.error) best = attempt;
    }
    return best;
}

/// Encodes a block. With `isRelative`, the first colour has 5 bits per channel, and the second is stored as a difference of 3 bits;
/// otherwise both have 4 bits. `isDivided` means an upper and a lower half instead of a left and a right one.
Attempt block(const Pixels& pixels, bool isDivided, bool isRelative) {
    std::array<std::vector<int>, 2> members;
    for (int i = 0; i < side * side; ++i) members[static_cast<std::size_t>((isDivided ? i % side : i / side) / 2)].push_back(i);
    const auto firstMean = meanOf(pixels, members[0]), secondMean = meanOf(pixels, members[1]);
    const auto code = [isRelative](double part) { return static_cast<int>(std::lround(part * (isRelative ? 31 : 15) / 255)); };
    const auto shown = [isRelative](int value) { return isRelative ? value << 3 | value >> 2 : value * 17; };
    Colour3 firstColour, secondColour;
    std::uint64_t bits = 0;
    for (std::size_t i = 0; i < 3; ++i) {
        const int first = code(firstMean[i]);
        const int second = isRelative ? std::clamp(code(secondMean[i]), first - 4, first + 3) : code(secondMean[i]);
        bits = bits << 8 | static_cast<unsigned>(isRelative ? first << 3 | ((second - first) & 7) : first << 4 | second);
        firstColour[i] = shown(first);
        secondColour[i] = shown(second);
    }
    const Attempt first = half(pixels, members[0], firstColour, 37), second = half(pixels, members[1], secondColour, 34);
    bits = bits << 40 | std::uint64_t{isRelative} << 33 | std::uint64_t{isDivided} << 32 | first.bits | second.bits;
    return {bits, first.error + second.error};
}

std::string bestBlock(const Pixels& pixels) {
    const Attempt attempts[] = {block(pixels, false, false), block(pixels, false, true), block(pixels, true, false),
                                block(pixels, true, true)};
    const auto better = [](const Attempt& a, const Attempt& b) { return a.error < b.error; };
    return bigEnd(std::min_element(std::begin(attempts), std::end(attempts), better)->bits, 8);
}

template <class PixelAt>
void saveBlocks(const Picture& picture, const std::string& path, PixelAt pixelAt) {
    const auto whole = [](int size) { return static_cast<std::uint64_t>((size + side - 1) / side * side); };
    const auto width = static_cast<std::uint64_t>(picture.width()), height = static_cast<std::uint64_t>(picture.height());
    std::string file = "PKM 10" + bigEnd(0, 2);
    for (const std::uint64_t size : {whole(picture.width()), whole(picture.height()), width, height}) file += bigEnd(size, 2);
    for (int top = 0; top < picture.height(); top += side) {
        for (int left = 0; left < picture.width(); left += side) {
            Pixels pixels;
            for (int i = 0; i < side * side; ++i) {
                const int x = std::min(left + i / side, picture.width() - 1), y = std::min(top + i % side, picture.height() - 1);
                pixels[static_cast<std::size_t>(i)] = pixelAt(picture.row(y)[x]);
            }
            file += bestBlock(pixels);
        }
    }
    write(path, file);
}

}

void savePkm(const Picture& picture, const std::string& path) {
    const auto part = [](std::uint32_t argb, int shift) { return static_cast<int>(argb >> shift & 255); };
    // Transparent pixels get the average colour, because the edges of a scaled image show a little of them.
    std::array<std::int64_t, 4> sums{};
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            for (std::size_t i = 0; i < 4; ++i) sums[i] += part(picture.row(y)[x], 24 - 8 * static_cast<int>(i));
    Pixel unseen{{}, 1};
    for (std::size_t i = 0; i < 3; ++i) unseen.colour[i] = static_cast<int>(sums[i + 1] * 255 / std::max<std::int64_t>(sums[0], 1));
    saveBlocks(picture, path + ".pkm", [&](std::uint32_t argb) {
        const int alpha = part(argb, 24);
        if (!alpha) return unseen;
        return Pixel{{part(argb, 16) * 255 / alpha, part(argb, 8) * 255 / alpha, part(argb, 0) * 255 / alpha}, alpha};
    });
    saveBlocks(picture, path + "_alpha.pkm", [](std::uint32_t argb) {
        const int alpha = static_cast<int>(argb >> 24);
        return Pixel{{alpha, alpha, alpha}, 1};
    });
}

void saveCcz(const Picture& picture, const std::string& path) {
    constexpr std::uint32_t premultiplied = 2;
    const auto width = static_cast<std::uint32_t>(picture.width()), height = static_cast<std::uint32_t>(picture.height());
    std::string file = "PVR\3" + littleEnd(premultiplied) + "rgba\x08\x08\x08\x08";
    for (const std::uint32_t value : {0u, 0u, height, width, 1u, 1u, 1u, 1u, 0u}) file += littleEnd(value);
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x) {
            const std::uint32_t argb = picture.row(y)[x];
            file += bigEnd(argb << 8 | argb >> 24, 4);
        }
    std::string packed(compressBound(file.size()), '\0');
    uLongf size = packed.size();
    if (compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(file.data()), file.size(), 9) != Z_OK)
        throw std::runtime_error("cannot pack " + path);
    write(path + ".pvr.ccz", "CCZ!" + bigEnd(0, 2) + bigEnd(2, 2) + bigEnd(0, 4) + bigEnd(file.size(), 4) + packed.substr(0, size));
}

}
