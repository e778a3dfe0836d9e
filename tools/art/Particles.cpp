/*
 * Turns a section into XML property lists, one file per entry, named after the entry's first word.
 * Each known key is looked up in the entry and then in the heading, and its value is written as a
 * string: unchanged, as a hexadecimal colour, or in braces.
 */
#include "tools/art/Particles.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>

namespace art {
namespace {

std::string hexadecimal(const Colour& colour) {
    // Rounds to the nearest byte, so 0.5 becomes 128, which is 80 in hexadecimal. Four parts of
    // two digits and the final zero fill the 9 characters of `text`.
    const auto part = [](double value) { return static_cast<unsigned>(std::lround(value * 255)); };
    char text[9];
    std::snprintf(text, sizeof text, "%02x%02x%02x%02x", part(colour.red), part(colour.green), part(colour.blue), part(colour.alpha));
    return text;
}

}

void writeParticles(const Section& section, const Recipes&, const std::string& folder) {
    static const char* const colours[] = {"startColor", "startColorVar", "endColor", "endColorVar"};
    static const char* const pairs[] = {"gravity", "posVar"};
    static const char* const plain[] = {"maxParticles", "duration", "emissionRate", "life",  "lifeVar",        "speed",
                                        "speedVar",     "angle",    "angleVar",     "spin",  "spinVar",        "startSize",
                                        "startSizeVar", "endSize",  "endSizeVar",   "blend", "textureFileName"};
    std::filesystem::create_directories(folder + "/particle");
    for (const auto& entry : section.entries) {
        std::ofstream file(folder + "/particle/" + entry.line.word(0) + ".plist");
        file << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\"><dict>\n";
        const auto write = [&](const char* key, const auto& shown) {
            // The entry's own value wins over the shared one. A key that neither line has is left
            // out of the file.
            const Line& line = entry.line.has(key) ? entry.line : section.heading;
            if (line.has(key)) file << "<key>" << key << "</key><string>" << shown(line) << "</string>\n";
        };
        for (const char* key : plain) write(key, [key](const Line& line) { return line.text(key); });
        for (const char* key : colours) write(key, [key](const Line& line) { return hexadecimal(line.colour(key, "ffffff")); });
        for (const char* key : pairs) write(key, [key](const Line& line) { return "{" + line.text(key) + "}"; });
        file << "</dict></plist>\n";
    }
}

}
