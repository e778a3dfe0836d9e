#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/languageCodes.h"

// Functions for codes, names and flags of languages, and for the kind of device (phone or tablet).

namespace game {

namespace {
constexpr int firstLanguageRow = 9500;
constexpr float tabletInches = 7;

/// Returns an attribute of a language, such as its name, from the static tables. Returns "" if the language code is unknown.
std::string ofLanguage(const std::string& code, const char* attribute) {
    const auto holds = [](const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; };
    // Traditional and simplified Chinese share one row of the table, so search for "zh" in both cases.
    const bool isChinese = holds(code, "zh_CN") || holds(code, "zh-Hans") || holds(code, "zh_TW") || holds(code, "zh-Hant");
    const std::string asked = isChinese ? "zh" : code;
    const CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    const int count = static_cast<int>(tables->getGroupByKey("language")->count());
    for (int i = 0; i < count; ++i) {
        const Dictionary* row = tables->getObjectByKey(firstLanguageRow + i);
        const std::string known = row->stringForKey("lang_ma");
        if (!known.empty() && !row->stringForKey("mark").empty() && holds(asked, known)) return row->stringForKey(attribute);
    }
    return "";
}
}

std::string CCCommonUtils::getLanguage() {
    const std::string chosen = defaults()->getStringForKey("preferred-language");
    return chosen.empty() ? LocalController::getLanguageFileNameBasedOnUserSystem() : chosen;
}

int CCCommonUtils::getLanguageMark(const std::string& code) {
    const std::string asked = code.empty() ? getLanguage() : code == "zh" ? "zh_CN" : code;
    const auto found = std::find(std::begin(languageCodes), std::end(languageCodes), asked);
    return found == std::end(languageCodes) ? 0 : static_cast<int>(found - languageCodes);
}

std::string CCCommonUtils::getLangeuageByMark(int mark) { return languageCode(mark); }

std::string CCCommonUtils::getLanguageFNByLocalSN2(const std::string& code) {
    const std::string name = ofLanguage(code, "lang_id");
    return name.empty() ? texts::english : name;
}

std::string CCCommonUtils::getLanguageFNByLocalSN(const std::string& code) { return lang(getLanguageFNByLocalSN2(code)); }

std::string CCCommonUtils::getLanguageIconByLocalSN(const std::string& code) { return ofLanguage(code, "icon") + ".png"; }

bool CCCommonUtils::isAdriodPad() {
    const Size surface = Director::getInstance()->getFrameSize();
    const int density = CCDevice::getDotsPerInch();
    return density > 0 && std::hypot(surface.width, surface.height) / static_cast<float>(density) >= tabletInches;
}

}
