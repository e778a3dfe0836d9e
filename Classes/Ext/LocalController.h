#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class CCRapidXMLParser;

/// A table of texts by key, read from lines "key=value".
class CCINIParser : public Object {
public:
    /// Adds the file's texts; false when there are none.
    bool initWithFile(const std::string& path);
    /// "" when missing; "\n" in the file becomes a line break.
    std::string getObjectByKey(const std::string& key) const;
    /// Fills the places {0}, {1} … with the given texts; `count` says how many there are.
    std::string getObjectByKey(const std::string& key, const std::string& count, const std::string& first, const std::string& second = "",
                               const std::string& third = "", const std::string& fourth = "") const;
    /// Every value of this table that occurs in the text becomes "**".
    std::string replaceBlockedText(const std::string& text) const;

private:
    std::map<std::string, std::string> m_texts;
};

/// Texts in the player's language, the list of blocked words, and the way to the static tables.
///
/// A data update replaces the server's texts, "text_LANGUAGE.ini". What only this client says stands in "client_LANGUAGE.ini",
/// under names such as "client.notSent" that no server uses.
class LocalController : public Object {
public:
    static LocalController* shared();
    /// Reads everything anew, as after a change of language.
    bool init();
    std::string getLanguageFileName();
    static std::string getLanguageFileNameBasedOnUserSystem();
    /// Forgets the language in use, so that `init` takes the chosen one.
    void clearLanguage() { m_language.clear(); }
    CCINIParser* TextINIManager() const { return m_texts; }
    CCINIParser* BlockTextINIManager() const { return m_blocked; }
    CCRapidXMLParser* DBXMLManager() const;
    std::string getStringWithoutBlock(const std::string& text) const;
    void purgeData();

private:
    std::string m_dataFolder, m_language;
    Ref<CCINIParser> m_texts, m_blocked;
};

/// The text of that id in the current language, with up to four fillings for {0} to {3}.
std::string lang(const std::string& id);
std::string lang(const std::string& id, const std::string& first);
std::string lang(const std::string& id, const std::string& first, const std::string& second);
std::string lang(const std::string& id, const std::string& first, const std::string& second, const std::string& third);

}
