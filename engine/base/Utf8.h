#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine::utf8 {

/// Characters, not bytes; a cut or broken sequence counts as one character a byte.
std::size_t length(const std::string& text);
std::vector<char32_t> decode(const std::string& text);
std::string encode(const std::vector<char32_t>& characters);
std::string encode(char32_t character);
/// `count` characters from character `start`; never cuts inside a character.
std::string substr(const std::string& text, std::size_t start, std::size_t count = std::string::npos);
/// Removes the last character.
void popBack(std::string& text);
/// The UTF-16 form, which Java wants, and back.
std::u16string toUtf16(const std::string& text);
std::string fromUtf16(const char16_t* text, std::size_t length);

}
