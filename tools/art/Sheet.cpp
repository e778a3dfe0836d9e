/*
 * Builds a texture that contains all frames of a section, and a property list that tells where
 * each one is. `writeSheet` collects the entries, paints and trims them in parallel, and sorts
 * them by height. `arrange` then sets the positions that `copyWithRim` and `writeFrame` use, so it
 * has to run after trimming and before both. Frames are referred to by index throughout, so their
 * vector is never reordered.
 */
#include "tools/art/Sheet.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <map>
#include <numeric>
#include <stdexcept>
#include <vector>

#include "tools/art/PackFormats.h"
#include "tools/art/Parallel.h"
#include "tools/art/Shape.h"

namespace art {
namespace {

struct Frame {
    std::string name;
    Picture picture;
    int left = 0, top = 0, width = 0, height = 0;  // part of the picture that remains without its empty border
    int x = 0, y = 0;                              // position in the texture
};

/// Sets the part of a frame that goes into the texture. With `wanted`, the frame's empty border is left out. Buttons and panels keep
/// theirs, which makes them easier to stretch.
void trim(Frame& frame, bool wanted) {
    const Picture& picture = frame.picture;
    frame.width = picture.width();
    frame.height = picture.height();
    if (!wanted) return;
    int left = picture.width(), right = -1, top = picture.height(), bottom = -1;
    for (int y = 0; y < picture.height(); ++y) {
        const std::uint32_t* row = picture.row(y);
        for (int x = 0; x < picture.width(); ++x) {
            // Pixels with an opacity of 0 or 1 out of 255 count as empty.
            if (row[x] >> 24 < 2) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    }
    // A completely empty picture keeps its full size, since a frame without pixels could not be
    // copied.
    if (right < 0) return;
    frame.left = left;
    frame.top = top;
    frame.width = right - left + 1;
    frame.height = bottom - top + 1;
}

// Free pixels on each side of a frame. Neighbours are thus 4 apart, which leaves room for the rim
// of one pixel that `copyWithRim` adds around each.
constexpr int gap = 2;

/// Places the frames in rows. `order` lists their indices. Returns the height that a texture of this width needs.
int arrange(std::vector<Frame>& frames, const std::vector<std::size_t>& order, int width) {
    int x = gap, y = gap, rowHeight = 0;
    for (const std::size_t index : order) {
        Frame& frame = frames[index];
        // At a width of 100, frames 40 wide go to x = 2 and 46. A third would start at 90 and need
        // 132, so it begins a new row. `width` has to hold the widest frame and two gaps.
        if (x + frame.width + gap > width) {
            x = gap;
            y += rowHeight + 2 * gap;
            rowHeight = 0;
        }
        frame.x = x;
        frame.y = y;
        x += frame.width + 2 * gap;
        rowHeight = std::max(rowHeight, frame.height);
    }
    return y + rowHeight + gap;
}

void copyWithRim(const Frame& frame, Picture& texture) {
    for (int y = -1; y <= frame.height; ++y) {
        // Clamping repeats the first row above the frame and the last one below it. As each row
        // also gets its side pixels, the corners are filled too.
        const std::uint32_t* from = frame.picture.row(frame.top + std::clamp(y, 0, frame.height - 1)) + frame.left;
        std::uint32_t* to = texture.row(frame.y + y) + frame.x;
        std::memcpy(to, from, static_cast<std::size_t>(frame.width) * 4);
        // Repeat the outermost pixels once beyond each edge. Otherwise a stretched image would show a seam.
        to[-1] = from[0];
        to[frame.width] = from[frame.width - 1];
    }
    texture.touched();
}

std::string pair(double a, double b) {
    const auto text = [](double value) {
        std::string number = std::to_string(value);
        // Turns "12.500000" into "12.5". For "100.000000", the erasing stops at the point, which
        // is removed next, so the zeros of 100 remain.
        number.erase(number.find_last_not_of('0') + 1);
        if (number.back() == '.') number.pop_back();
        return number;
    };
    return "{" + text(a) + "," + text(b) + "}";
}

void writeFrame(std::ostream& file, const std::string& name, const Frame& frame) {
    const Picture& picture = frame.picture;
    // Distance from the centre of the full picture to that of the trimmed part, with y upwards. If
    // columns 10 to 69 of 100 remain, it is 10 + 30 - 50 = -10. Without trimming, both offsets are
    // 0.
    const double offsetX = frame.left + frame.width / 2.0 - picture.width() / 2.0;
    const double offsetY = picture.height() / 2.0 - frame.top - frame.height / 2.0;
    file << "  <key>" << name << "</key><dict><key>frame</key><string>{" << pair(frame.x, frame.y) << "," << pair(frame.width, frame.height)
         << "}</string><key>offset</key><string>" << pair(offsetX, offsetY)
         << "</string><key>rotated</key><false/><key>sourceSize</key><string>" << pair(picture.width(), picture.height())
         << "</string></dict>\n";
}

}

void writeSheet(const Section& section, const Recipes& recipes, const std::string& folder) {
    std::vector<Frame> frames;
    std::vector<const Section::Entry*> entries;
    std::vector<std::pair<std::string, std::string>> sameAs;
    std::map<std::string, std::size_t> byName;
    for (const auto& entry : section.entries) {
        const std::string name = entry.line.word(0);
        // Another name for an existing frame. It is resolved after all frames are known, so it may
        // precede its target, but the target can't be such a name itself.
        if (entry.line.word(1) == "=") {
            sameAs.emplace_back(name, entry.line.word(2));
            continue;
        }
        if (!byName.emplace(name, frames.size()).second) throw std::runtime_error(name + " is defined twice in " + section.heading.word(1));
        frames.push_back({name, Picture(1, 1)});
        entries.push_back(&entry);
    }
    // The vector already has its final size, and each task changes only its own frame, so no lock
    // is needed here.
    inParallel(frames.size(), [&](std::size_t i) {
        frames[i].picture = paintFrame(*entries[i], recipes);
        trim(frames[i], section.heading.has("trim"));
    });
    if (frames.empty()) throw std::runtime_error("empty sheet " + section.heading.word(1));

    std::vector<std::size_t> order(frames.size());
    std::iota(order.begin(), order.end(), 0);
    // Tall frames come first, so that those in a row have similar heights and waste little space.
    // A stable sort keeps equal ones in the order of the recipe, which makes the layout
    // repeatable.
    std::stable_sort(order.begin(), order.end(), [&frames](std::size_t a, std::size_t b) { return frames[a].height > frames[b].height; });
    int widest = 0;
    double area = 0;
    for (const auto& frame : frames) {
        widest = std::max(widest, frame.width + 2 * gap);
        area += (frame.width + 2 * gap) * (frame.height + 2 * gap);
    }
    // Aims at a roughly square texture with 5% to spare for gaps in the rows. An area of 10000
    // gives 105, rounded up to 108. Multiples of 4 suit compressed formats that store blocks of 4
    // x 4 pixels.
    const int width = (std::max(widest, static_cast<int>(std::sqrt(area) * 1.05)) + 3) / 4 * 4;
    const int height = (arrange(frames, order, width) + 3) / 4 * 4;
    if (height > 8192) throw std::runtime_error("too large: " + section.heading.word(1));

    Picture texture(width, height);
    for (const auto& frame : frames) copyWithRim(frame, texture);
    const std::string path = folder + "/" + section.heading.word(1);
    const std::string ending = section.heading.text("as", "png");
    if (ending == "pkm")
        savePkm(texture, path);
    else if (ending == "pvr.ccz")
        saveCcz(texture, path);
    else
        texture.save(path + ".png");

    std::ofstream file(path + ".plist");
    file << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\"><dict><key>frames</key><dict>\n";
    for (const auto& frame : frames) writeFrame(file, frame.name, frame);
    for (const auto& [name, other] : sameAs) {
        const auto found = byName.find(other);
        if (found == byName.end()) throw std::runtime_error(name + " = " + other + ": no such frame in " + section.heading.word(1));
        // Writes the target's position under the second name, so the pixels are stored only once.
        writeFrame(file, name, frames[found->second]);
    }
    file << " </dict><key>metadata</key><dict><key>format</key><integer>2</integer><key>size</key><string>" << pair(width, height)
         << "</string><key>textureFileName</key><string>" << path.substr(path.rfind('/') + 1) << "." << ending
         << "</string></dict></dict></plist>\n";
}

}
