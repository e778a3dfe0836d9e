/*
 * Converts text between UTF-8, code points and UTF-16. Reading UTF-8 always goes through `next`
 * and writing it through `append`; both put U+FFFD in place of what is not a valid character.
 * Because `next` consumes one byte of an invalid sequence, counting, cutting and decoding agree on
 * where characters begin.
 */
#include "engine/base/Utf8.h"

namespace engine::utf8 {

namespace {

constexpr char32_t replacement = 0xFFFD;

/// Decodes the character at byte `at`. Returns its length in bytes, 1 for an invalid sequence.
std::size_t next(const std::string& text, std::size_t at, char32_t& character) {
    // Lowest value that needs each length, indexed by length. It rejects overlong forms: C0 80
    // would give 0, but two bytes need at least 0x80.
    static constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    unsigned first = byte(at);
    character = first;
    if (first < 0x80) return 1;
    std::size_t length = first >= 0xF0 && first < 0xF8 ? 4 : first >= 0xE0 ? 3 : 2;
    // Set before the checks, so that each early return below reports the replacement.
    character = replacement;
    if (first < 0xC0 || first >= 0xF8 || at + length > text.size()) return 1;
    // The mask keeps the value bits of the first byte. For E2 82 AC the length is 3 and the mask
    // 0x0F, so the value goes from 0x2 to 0x82 to 0x20AC.
    char32_t value = first & (0x7F >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return 1;
        value = value << 6 | (byte(at + i) & 0x3F);
    }
    if (value < smallest[length] || value > 0x10FFFF || (value >= 0xD800 && value < 0xE000)) return 1;
    character = value;
    return length;
}

void append(std::string& text, char32_t c) {
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = replacement;
    if (c < 0x80) {
        text += static_cast<char>(c);
        return;
    }
    // Number of bytes after the first. 0x20AC needs 2: the first byte is 0xE0 | 0x2 = E2, then 82
    // and AC follow.
    int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    static constexpr unsigned lead[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(lead[more] | c >> (6 * more));
    while (more-- > 0) text += static_cast<char>(0x80 | (c >> (6 * more) & 0x3F));
}

}

std::size_t length(const std::string& text) {
    std::size_t count = 0;
    char32_t character;
    for (std::size_t at = 0; at < text.size(); ++count) at += next(text, at, character);
    return count;
}

std::vector<char32_t> decode(const std::string& text) {
    std::vector<char32_t> characters;
    // Each character takes at least one byte, so this is enough room.
    characters.reserve(text.size());
    char32_t character;
    for (std::size_t at = 0; at < text.size();) {
        at += next(text, at, character);
        characters.push_back(character);
    }
    return characters;
}

std::string encode(const std::vector<char32_t>& characters) {
    std::string text;
    for (char32_t character : characters) append(text, character);
    return text;
}

std::string encode(char32_t character) {
    std::string text;
    append(text, character);
    return text;
}

std::string substr(const std::string& text, std::size_t start, std::size_t count) {
    char32_t character;
    std::size_t from = 0;
    // A start beyond the end stops at the end of the text and gives an empty result.
    while (start > 0 && from < text.size()) {
        from += next(text, from, character);
        --start;
    }
    std::size_t to = from;
    while (count > 0 && to < text.size()) {
        to += next(text, to, character);
        --count;
    }
    return text.substr(from, to - from);
}

void popBack(std::string& text) {
    if (text.empty()) return;
    // Look for a character of two to four bytes that ends exactly at the end of the text.
    char32_t character;
    // A size matches only if `next` consumes exactly that many bytes. If none does, the last byte
    // is ASCII or invalid, and it is removed alone.
    for (std::size_t size = std::min<std::size_t>(4, text.size()); size > 1; --size) {
        if (next(text, text.size() - size, character) != size) continue;
        text.resize(text.size() - size);
        return;
    }
    text.pop_back();
}

std::u16string toUtf16(const std::string& text) {
    std::u16string result;
    result.reserve(text.size());
    for (char32_t c : decode(text)) {
        if (c < 0x10000) {
            result += static_cast<char16_t>(c);
        } else {
            // Characters from 0x10000 need two units. 0x1F600 leaves 0xF600, whose upper bits 0x3D
            // give D83D and whose lower ten bits 0x200 give DE00.
            result += static_cast<char16_t>(0xD800 + ((c - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + ((c - 0x10000) & 0x3FF));
        }
    }
    return result;
}

std::string fromUtf16(const char16_t* text, std::size_t length) {
    std::string result;
    for (std::size_t i = 0; i < length; ++i) {
        char32_t c = text[i];
        // Half of a pair without its partner is passed on alone, and `append` writes U+FFFD for
        // it. The length check keeps the look ahead inside the text.
        bool pair = c >= 0xD800 && c < 0xDC00 && i + 1 < length && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
        if (pair) c = 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00);
        append(result, c);
    }
    return result;
}

}
