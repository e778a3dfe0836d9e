/*
 * Reads bitmap fonts from text files and keeps them by file name. `load` answers from the cache or
 * lets `read` go through the file line by line; `Entry` splits a line into a word and its values,
 * and `read` stores those as letters, kernings and measures. The texture is requested last, once
 * the file has proved usable. Afterwards `letter` and `kerning` are plain lookups.
 */
#include <cmath>
#include <map>
#include <string_view>
#include <vector>

#include "engine/base/Values.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/text/Label.h"

namespace engine {

namespace {

// The map is never destroyed, so no font is released during the program's exit.
std::map<std::string, Ref<BitmapFont>>& known() {
    static auto* fonts = new std::map<std::string, Ref<BitmapFont>>;
    return *fonts;
}

constexpr const char* blanks = " \t\r";

/// Splits `text` at the first character that is in `signs`: returns the part before it, and leaves the part after it in `text`.
std::string_view cut(std::string_view& text, const char* signs) {
    // Without a sign in `text`, the whole text is returned and `text` becomes empty, which ends
    // the loops that call this.
    const std::string_view before = text.substr(0, text.find_first_of(signs));
    text.remove_prefix(std::min(before.size() + 1, text.size()));
    return before;
}

void skipBlanks(std::string_view& text) { text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size())); }

/// Line of a font file: a word and `name=value` pairs. Values in quotation marks may contain spaces. All views point into the file's text.
struct Entry {
    std::string_view word;
    std::vector<std::pair<std::string_view, std::string_view>> values;

    explicit Entry(std::string_view line) {
        skipBlanks(line);
        word = cut(line, blanks);
        for (skipBlanks(line); !line.empty(); skipBlanks(line)) {
            const std::string_view name = cut(line, "=");
            // The opening quotation mark is removed first, so that the value can be cut at the
            // closing one. Otherwise it ends at the next blank.
            const bool isQuoted = !line.empty() && line.front() == '"';
            if (isQuoted) line.remove_prefix(1);
            values.emplace_back(name, cut(line, isQuoted ? "\"" : blanks));
        }
    }
    std::string text(const char* name) const {
        for (const auto& [each, value] : values)
            if (each == name) return std::string(value);
        return "";
    }
    std::int64_t whole(const char* name) const { return text::toLong(text(name)); }
    float number(const char* name) const { return static_cast<float>(whole(name)); }
    char32_t character(const char* name) const { return static_cast<char32_t>(whole(name)); }
};

// Puts the first character into the upper 32 bits, so that "AV" and "VA" get different keys.
constexpr std::uint64_t pair(char32_t first, char32_t second) { return static_cast<std::uint64_t>(first) << 32 | second; }

}

BitmapFont* BitmapFont::load(const std::string& file) {
    auto found = known().find(file);
    if (found != known().end()) return found->second;
    Ref<BitmapFont> font = adopt(new BitmapFont);
    // A failure is stored as null, so a bad file is read and logged once, until `forgetAll`. The
    // map owns the font that is returned.
    return known()[file] = font->read(file) ? font : nullptr;
}

void BitmapFont::forgetAll() { known().clear(); }

bool BitmapFont::read(const std::string& file) {
    std::string contents;
    if (!Files::shared()->read(file, contents)) {
        log::error("Bitmap font %s cannot be read", file.c_str());
        return false;
    }
    std::string picture;
    for (std::string_view lines = contents; !lines.empty();) {
        const Entry entry(cut(lines, "\n"));
        // The size may be negative in this format: -32 is stored as 32.
        if (entry.word == "info") m_size = std::abs(entry.number("size")), m_isBold = entry.whole("bold") != 0;
        if (entry.word == "common") m_lineHeight = entry.number("lineHeight");
        // Later pages are ignored; every letter's rectangle refers to the first picture.
        if (entry.word == "page" && picture.empty()) picture = entry.text("file");
        if (entry.word == "kerning") m_kernings[pair(entry.character("first"), entry.character("second"))] = entry.number("amount");
        if (entry.word != "char") continue;
        m_letters[entry.character("id")] = {{entry.number("x"), entry.number("y"), entry.number("width"), entry.number("height")},
                                            {entry.number("xoffset"), entry.number("yoffset")},
                                            entry.number("xadvance")};
    }
    if (m_letters.empty() || m_lineHeight <= 0 || picture.empty()) {
        log::error("Bitmap font %s is damaged", file.c_str());
        return false;
    }
    // The picture's name is relative to the font file: "fonts/a.fnt" with "a.png" gives
    // "fonts/a.png". Without a slash, `rfind` returns `npos`, adding 1 gives 0, and the folder is
    // empty.
    m_texture = TextureCache::shared()->addImage(file.substr(0, file.rfind('/') + 1) + picture);
    return m_texture;
}

// The pointer leads into the font's own table, so it must not outlive the font.
const BitmapFont::Letter* BitmapFont::letter(char32_t character) const {
    auto found = m_letters.find(character);
    return found == m_letters.end() ? nullptr : &found->second;
}

float BitmapFont::kerning(char32_t first, char32_t second) const {
    if (m_kernings.empty()) return 0;
    auto found = m_kernings.find(pair(first, second));
    return found == m_kernings.end() ? 0 : found->second;
}

}
