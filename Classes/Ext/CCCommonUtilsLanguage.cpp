/*
 * Converts between language codes and the numbers in server messages. Both directions use the same
 * table, so they agree with each other.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/engine.h"

namespace game {

namespace {
// A code's position is its number, for example 1 for "fr" and 12 for "zh_CN". Inserting or moving
// an entry renumbers the codes after it.
const char* const codes[] = {"en", "fr", "de",    "ru",    "ko", "th", "ja", "pt", "es",
                             "tr", "id", "zh_TW", "zh_CN", "it", "pl", "nl", "ar", "all"};
}

std::string CCCommonUtils::getLanguage() { return UserDefaults::sharedUserDefault()->getStringForKey("preferred-language", "en"); }

int CCCommonUtils::getLanguageMark(const std::string& code) {
    const std::string asked = code.empty() ? getLanguage() : code == "zh" ? "zh_CN" : code;
    const auto found = std::find(std::begin(codes), std::end(codes), asked);
    return found == std::end(codes) ? 0 : static_cast<int>(found - codes);
}

std::string CCCommonUtils::getLangeuageByMark(int mark) {
    return mark < 0 || mark >= static_cast<int>(std::size(codes)) ? codes[0] : codes[mark];
}

}
