#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class CCRapidXMLParser;

/// A table of texts, read from lines "key=value". A second "=" ends the value.
class CCINIParser : public Object {
public:
    /// Adds the texts of this file to the table. Returns false if the file contains none.
    bool initWithFile(const std::string& path);
    /// Returns the text under this key, or "" if there is none. The characters "\n" in the file become a line break.
    std::string getObjectByKey(const std::string& key) const;
    /// Returns the text under `key`, with the placeholders {0}, {1} … replaced by the arguments `first`, `second` and so on. `count` is the
    /// number of these arguments. Characters in them that would reverse the text after them are left out.
    std::string getObjectByKey(const std::string& key, const std::string& count, const std::string& first, const std::string& second = "",
                               const std::string& third = "", const std::string& fourth = "") const;
    /// Replaces blocked words in `text` by "**". The blocked words are the values in this table.
    std::string replaceBlockedText(const std::string& text) const;

private:
    std::map<std::string, std::string> m_texts;
};

/// Provides the texts in the player's language, the list of blocked words, and access to the static tables.
///
/// The texts are in two files for each language. "text_LANGUAGE.ini" contains the server's texts, which a data update can replace.
/// "client_LANGUAGE.ini" contains texts that only the game uses. Most of their ids begin with "client.".
class LocalController : public Object {
public:
    static LocalController* shared();
    /// Reads all texts and tables again, for example after a change of language.
    bool init();
    std::string getLanguageFileName();
    static std::string getLanguageFileNameBasedOnUserSystem();
    /// Clears the language in use. The next `init` then reads the texts in the language that the player has chosen.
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

/// Returns the text with this id in the player's language. The other arguments replace the placeholders {0}, {1} and {2} in the text.
std::string lang(const std::string& id);
std::string lang(const std::string& id, const std::string& first);
std::string lang(const std::string& id, const std::string& first, const std::string& second);
std::string lang(const std::string& id, const std::string& first, const std::string& second, const std::string& third);

}
