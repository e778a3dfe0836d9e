#include <cmath>
#include <map>
#include <sstream>

#include "engine/base/Values.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/text/Label.h"

namespace engine {

namespace {

std::map<std::string, Ref<BitmapFont>>& known() {
    static auto* fonts = new std::map<std::string, Ref<BitmapFont>>;
    return *fonts;
}

/// A line's word and its `name=value` pairs; texts in quotes may hold blanks.
struct Entry {
    std::string word;
    std::map<std::string, std::string> values;

    explicit Entry(const std::string& line) {
        std::istringstream in(line);
        in >> word;
        while (std::getline(in >> std::ws, m_name, '=')) {
            std::string& value = values[m_name];
            if (in.peek() == '"') {
                in.get();
                std::getline(in, value, '"');
            } else {
                in >> value;
            }
        }
    }
    std::int64_t whole(const char* name) const {
        const auto found = values.find(name);
        return found == values.end() ? 0 : text::toLong(found->second);
    }
    float number(const char* name) const { return static_cast<float>(whole(name)); }
    char32_t character(const char* name) const { return static_cast<char32_t>(whole(name)); }

private:
    std::string m_name;
};

constexpr std::uint64_t pair(char32_t first, char32_t second) { return static_cast<std::uint64_t>(first) << 32 | second; }

}

BitmapFont* BitmapFont::load(const std::string& file) {
    auto found = known().find(file);
    if (found != known().end()) return found->second;
    Ref<BitmapFont> font = adopt(new BitmapFont);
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
    std::istringstream lines(contents);
    for (std::string line; std::getline(lines, line);) {
        const Entry entry(line);
        if (entry.word == "info") m_size = std::abs(entry.number("size")), m_isBold = entry.whole("bold") != 0;
        if (entry.word == "common") m_lineHeight = entry.number("lineHeight");
        if (entry.word == "page" && picture.empty() && entry.values.count("file")) picture = entry.values.at("file");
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
    m_texture = TextureCache::shared()->addImage(file.substr(0, file.rfind('/') + 1) + picture);
    return m_texture;
}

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
