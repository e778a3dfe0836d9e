#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine::utf8 {

/// Returns the number of characters. Each byte of an invalid sequence counts as one.
std::size_t length(const std::string& text);
std::vector<char32_t> decode(const std::string& text);
std::string encode(const std::vector<char32_t>& characters);
std::string encode(char32_t character);
/// Returns `count` characters, beginning at character `start`.
std::string substr(const std::string& text, std::size_t start, std::size_t count = std::string::npos);
/// Removes the last character.
void popBack(std::string& text);
/// `toUtf16` converts UTF-8 to UTF-16, which Java uses, and `fromUtf16` converts it back.
std::u16string toUtf16(const std::string& text);
std::string fromUtf16(const char16_t* text, std::size_t length);

}
