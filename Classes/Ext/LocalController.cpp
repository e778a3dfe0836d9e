#include "Classes/Ext/LocalController.h"

#include <boost/algorithm/string/predicate.hpp>
#include <boost/locale/encoding_utf.hpp>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/checksums.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/languageCodes.h"
#include "engine/device/Files.h"
#include "engine/run/Application.h"

namespace game {

namespace {
constexpr const char* textFolder = "local/";
constexpr const char* tableFolder = "xmlData/";

/// Returns `text`, and logs a warning if the text with this id is missing. No warning is logged if `id` is itself a finished text, or "0",
/// which means "no text" in the tables.
std::string noted(const std::string& id, std::string text) {
    const bool isId = id.size() > 2 && (id.find_first_not_of("E0123456789") == std::string::npos || id.compare(0, 7, "client.") == 0);
    if (text.empty() && isId) log::warning("missing text %s", id.c_str());
    return text;
}

/// Removes the two characters that force a direction on all text after them: at the end of a player's name, U+202E would reverse the rest
/// of the sentence. Other direction marks remain, because Arabic and Hebrew texts may need them.
std::string withoutOverrides(const std::string& text) {
    std::string kept;
    for (const char byte : text) {
        kept += byte;
        // Check after each byte, because a removal can join the bytes around it to the same character.
        for (const std::string_view mark : {"\u202D", "\u202E"})
            if (boost::ends_with(kept, mark)) kept.resize(kept.size() - mark.size());
    }
    return kept;
}

/// Returns true if any of the first three parts of the version number is higher for the application than for the downloaded tables, or if
/// no tables have been downloaded.
bool isPackageNewer(const std::string& downloaded, const std::string& application) {
    if (downloaded.empty()) return true;
    std::vector<std::string> old, present;
    CCCommonUtils::splitString(downloaded, ".", old);
    CCCommonUtils::splitString(application, ".", present);
    old.resize(3);
    present.resize(3);
    for (int i = 0; i < 3; ++i)
        if (text::toInt(old[i]) < text::toInt(present[i])) return true;
    return false;
}
}

// `CCINIParser`, a table of texts

bool CCINIParser::initWithFile(const std::string& path) {
    std::string contents;
    if (!Files::shared()->read(path, contents)) return false;
    bool hasTexts = false;
    static const std::string lineEnds("\0\n\r", 3);
    // Ignore a last line without a line feed: an interrupted download may have cut it off.
    for (std::size_t start = 0, end; (end = contents.find_first_of(lineEnds, start)) != std::string::npos; start = end + 1) {
        std::string line = contents.substr(start, end - start);
        std::size_t equals = line.find('=');
        if (equals == std::string::npos) continue;
        std::size_t second = line.find('=', equals + 1);
        m_texts[line.substr(0, equals)] = line.substr(equals + 1, second == std::string::npos ? second : second - equals - 1);
        hasTexts = true;
    }
    if (!hasTexts) log::error("no texts in %s", path.c_str());
    return hasTexts;
}

std::string CCINIParser::getObjectByKey(const std::string& key) const {
    auto found = m_texts.find(key);
    if (found == m_texts.end()) return "";
    std::string text = found->second;
    CCCommonUtils::StringReplace(text, "\\n", "\n");
    return text;
}

std::string CCINIParser::getObjectByKey(const std::string& key, const std::string& count, const std::string& first,
                                        const std::string& second, const std::string& third, const std::string& fourth) const {
    auto found = m_texts.find(key);
    if (found == m_texts.end()) return "";
    const std::string& text = found->second;
    const std::string* fillings[] = {&first, &second, &third, &fourth};
    const int given = std::min(4, engine::text::toInt(count));
    std::string filled;
    // Replace all placeholders in a single pass, since an inserted text, such as a player's name, may look like a placeholder.
    for (std::size_t at = 0; at < text.size();) {
        const int place = text[at] == '{' && at + 2 < text.size() && text[at + 2] == '}' ? text[at + 1] - '0' : -1;
        const bool isGiven = place >= 0 && place < given;
        filled += isGiven ? withoutOverrides(*fillings[place]) : text.substr(at, 1);
        at += isGiven ? 3 : 1;
    }
    CCCommonUtils::StringReplace(filled, "\\n", "\n");
    return filled;
}

std::string CCINIParser::replaceBlockedText(const std::string& text) const {
    // This conversion only removes invalid UTF-8 sequences.
    std::string masked = boost::locale::conv::utf_to_utf<char>(text);
    for (bool replaced = true; replaced;) {
        replaced = false;
        for (auto& entry : m_texts) {
            const std::string word = boost::locale::conv::utf_to_utf<char>(entry.second);
            if (word.find_first_not_of('*') == std::string::npos) continue;
            std::size_t at = masked.find(word);
            if (at == std::string::npos) continue;
            masked.replace(at, word.size(), "**");
            replaced = true;
        }
    }
    return masked;
}

// `LocalController`, which selects and reads the texts in the player's language

LocalController* LocalController::shared() {
    static LocalController* instance = nullptr;
    if (!instance) {
        instance = new LocalController;
        instance->init();
    }
    return instance;
}

bool LocalController::init() {
    m_dataFolder = Files::shared()->getWritablePath() + "data/";
    checksums::dropDamaged(m_dataFolder);
    std::string downloaded = defaults()->getStringForKey("current-version-code");
    bool packageOnly = isPackageNewer(downloaded, CCDevice::getVersionName());
    if (packageOnly)
        CCRapidXMLParser::getInstance()->loadXMLWithPathPriority(tableFolder, m_dataFolder);
    else
        CCRapidXMLParser::getInstance()->loadXMLWithPathPriority(m_dataFolder, tableFolder);

    m_texts = adopt(new CCINIParser);
    m_blocked = adopt(new CCINIParser);
    const std::string language = getLanguageFileName();
    Application::setCurrentLanguage(language);
    // Read the client's own texts from the package only, since data updates do not contain them. Read the English texts first: they remain
    // in use where a translation is missing.
    for (const std::string& each : {std::string("en"), language}) m_texts->initWithFile(textFolder + ("client_" + each + ".ini"));
    const std::string texts = "text_" + language + ".ini", blocked = "mask_word.ini";
    // A data update contains texts in one language only. After a change of language, new items keep their old names until the update has
    // been downloaded in the new language.
    if (!packageOnly)
        for (const char* other : languageCodes)
            if (other != language) m_texts->initWithFile(m_dataFolder + "text_" + other + ".ini");
    m_texts->initWithFile(textFolder + texts);
    if (!packageOnly) m_texts->initWithFile(m_dataFolder + texts);
    // Use the list of blocked words from the data update instead of the packaged one, if there is an update. Do not merge the lists,
    // because an update may also remove words.
    if (packageOnly || !m_blocked->initWithFile(m_dataFolder + blocked)) m_blocked->initWithFile(textFolder + blocked);
    return true;
}

std::string LocalController::getLanguageFileName() {
    if (!m_language.empty()) return m_language;
    std::string chosen = defaults()->getStringForKey("preferred-language");
    m_language = chosen.empty() ? getLanguageFileNameBasedOnUserSystem() : chosen;
    if (!Files::shared()->isFileExist(textFolder + ("text_" + m_language) + ".ini")) m_language = "en";
    if (m_language != chosen) {
        defaults()->setStringForKey("preferred-language", m_language);
        defaults()->setStringForKey("current-version-code", "");
        defaults()->flush();
    }
    return m_language;
}

std::string LocalController::getLanguageFileNameBasedOnUserSystem() {
    // The game's language for each language of the device. The device reports a code such as "zh-Hans-CN". The first entry that is a part
    // of this code is used, so the order matters.
    static const std::pair<const char*, const char*> codes[] = {
        {"zh_TW", "zh_TW"}, {"zh-Hant", "zh_TW"}, {"zh_CN", "zh_CN"}, {"zh-Hans", "zh_CN"}, {"en", "en"}, {"pt", "pt"},
        {"tr", "tr"},       {"fr", "fr"},         {"no", "no"},       {"ko", "ko"},         {"ja", "ja"}, {"nl", "nl"},
        {"it", "it"},       {"de", "de"},         {"es", "es"},       {"th", "th"},         {"ru", "ru"}, {"pl", "pl"}};
    std::string device = CCDevice::getLanguage();
    for (auto& code : codes)
        if (device.find(code.first) != std::string::npos) return code.second;
    return "en";
}

CCRapidXMLParser* LocalController::DBXMLManager() const { return CCRapidXMLParser::getInstance(); }

std::string LocalController::getStringWithoutBlock(const std::string& text) const { return m_blocked->replaceBlockedText(text); }

void LocalController::purgeData() { m_texts = adopt(new CCINIParser); }

std::string lang(const std::string& id) { return noted(id, LocalController::shared()->TextINIManager()->getObjectByKey(id)); }

std::string lang(const std::string& id, const std::string& first) {
    return noted(id, LocalController::shared()->TextINIManager()->getObjectByKey(id, "1", first));
}

std::string lang(const std::string& id, const std::string& first, const std::string& second) {
    return noted(id, LocalController::shared()->TextINIManager()->getObjectByKey(id, "2", first, second));
}

std::string lang(const std::string& id, const std::string& first, const std::string& second, const std::string& third) {
    return noted(id, LocalController::shared()->TextINIManager()->getObjectByKey(id, "3", first, second, third));
}

}
