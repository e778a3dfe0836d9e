#pragma once

#include <iterator>

namespace game {

/// The language codes, indexed by the numbers that messages use.
constexpr const char* languageCodes[] = {"en", "fr", "de",    "ru",    "ko", "th", "ja", "pt", "es",
                                         "tr", "id", "zh_TW", "zh_CN", "it", "pl", "nl", "ar", "all"};

/// Returns the language code for a number in a message; English for an unknown number.
inline const char* languageCode(int number) {
    return number < 0 || number >= static_cast<int>(std::size(languageCodes)) ? languageCodes[0] : languageCodes[number];
}

}
