/*
 * Compares the text files of both languages with each other and with the ids that code and tables
 * use, without starting the game. Text files become maps from id to text, folders are searched for
 * quoted ids, and the header of constants gives the names of ids. The paths are relative, so the
 * tests must run in the folder that contains data and Classes. A file that can't be opened yields
 * no entries, which is why some tests first demand a minimum number.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {

/// Returns the texts of the server and those of the client, by id.
std::multimap<std::string, std::string> textsOf(const std::string& language) {
    // A multimap keeps both lines of a repeated id. With a plain map, the check for double ids
    // could never fail.
    std::multimap<std::string, std::string> texts;
    for (const char* owner : {"text_", "client_"}) {
        // Lines without an equals sign are skipped. Only the first one separates, so "7=a=b" gives
        // the id 7 and the text "a=b".
        std::ifstream file("data/local/" + (owner + language) + ".ini");
        for (std::string line; std::getline(file, line);)
            if (const size_t equals = line.find('='); equals != std::string::npos)
                texts.emplace(line.substr(0, equals), line.substr(equals + 1));
    }
    return texts;
}

/// Collects the string literals that begin with one of these openings, such as `lang("`, and the file that contains each. Skips literals to
/// which the code appends something.
void gather(const fs::path& folder, const std::vector<std::string>& openings, std::map<std::string, std::string>& filesById) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::ostringstream content;
        content << std::ifstream(entry.path()).rdbuf();
        const std::string text = content.str();
        for (const std::string& opening : openings) {
            for (size_t at = text.find(opening); at != std::string::npos; at = text.find(opening, at + 1)) {
                const size_t start = at + opening.size(), end = text.find('"', start);
                // A plus sign after the closing quote means that the literal is only the beginning
                // of an id, which no text file could contain. If several files use an id, the one
                // read last is remembered.
                if (text.compare(end, 3, "\" +") != 0) filesById[text.substr(start, end - start)] = entry.path().filename();
            }
        }
    }
}

/// Returns the ids of the constants in texts.h, by name.
std::map<std::string, std::string> namesOfTexts() {
    // The whole line must have this form. The id may contain only letters, digits and underscores,
    // so a constant for an id with a dot would be passed over.
    static const std::regex constant("constexpr const char\\* (\\w+) = \"(\\w+)\";");
    std::map<std::string, std::string> ids;
    std::ifstream header("Classes/Ext/texts.h");
    std::smatch parts;
    for (std::string line; std::getline(header, line);)
        if (std::regex_match(line, parts, constant)) ids[parts[1]] = parts[2];
    return ids;
}

// Accepts "E100016" and "160019", but neither "12", which is too short, nor "client.password".
bool isNumberedId(const std::string& text) { return text.size() > 2 && text.find_first_not_of("E0123456789") == std::string::npos; }

}

/// Client and server texts are merged when they are loaded. If an id had two lines, the later one would replace the first without a
/// warning.
TEST(TextIds, EachIdHasOneText) {
    for (const char* language : {"en", "de"}) {
        const auto texts = textsOf(language);
        // Without this, a missing file would let the loop below pass without a single comparison.
        ASSERT_GT(texts.size(), 100u);
        // A double id fails once for each of its lines, so the output shows both texts.
        for (const auto& [id, text] : texts) EXPECT_EQ(texts.count(id), 1u) << language << " " << id << "=" << text;
    }
}

TEST(TextIds, GermanTextsHaveTheSamePlaceholders) {
    const auto german = textsOf("de");
    const auto english = textsOf("en");
    for (const auto& [id, text] : german) EXPECT_TRUE(english.count(id)) << id << " has no English text";
    for (const auto& [id, text] : english) {
        const auto translation = german.find(id);
        if (translation == german.end()) {
            ADD_FAILURE() << id << " has no German text";
            continue;
        }
        // Compares only whether a placeholder occurs, not how often or where. A translation may
        // therefore reorder or repeat them.
        for (const char* mark : {"{0}", "{1}", "{2}", "{3}"})
            EXPECT_EQ(text.find(mark) == std::string::npos, translation->second.find(mark) == std::string::npos) << id << " " << mark;
    }
}

/// Single words may be equal in both languages. An equal sentence is a missing translation.
TEST(TextIds, GermanSentencesAreTranslated) {
    const auto german = textsOf("de");
    for (const auto& [id, text] : textsOf("en")) {
        const auto translation = german.find(id);
        // Fewer than two spaces means at most two words. A missing translation is reported by the
        // test above.
        if (translation == german.end() || std::count(text.begin(), text.end(), ' ') < 2) continue;
        // Texts such as "{0} / {1}" have no lowercase letters to translate and may be equal.
        const bool hasWords = std::count_if(text.begin(), text.end(), [](char letter) { return letter >= 'a' && letter <= 'z'; }) > 3;
        EXPECT_FALSE(hasWords && text == translation->second) << id << "=" << text;
    }
}

TEST(TextIds, GermanAddressesThePlayerInformally) {
    // The search respects case, and the space after "Ihr" keeps it from matching "Ihre".
    for (const auto& [id, text] : textsOf("de"))
        for (const char* courtly : {"Euch", "Euer", "Eure", "Ihr "}) EXPECT_EQ(text.find(courtly), std::string::npos) << id << "=" << text;
}

TEST(TextIds, IdsInCodeAndTablesHaveATextLine) {
    std::map<std::string, std::string> named, inTables;
    gather("Classes", {"lang(\""}, named);
    // The leading space makes sure that the whole attribute name matches. Otherwise the opening
    // for tip would also match inside destip.
    gather("data/xmlData", {" name=\"", " description=\"", " destip=\"", " tip=\"", " title=\"", " content=\"", " lang_id=\""}, inTables);
    // Attributes of the tables may hold other values than ids, so only those that look like
    // numbered ids are checked.
    for (const auto& [id, file] : inTables)
        if (isNumberedId(id)) named[id] = file;
    ASSERT_GT(named.size(), 100u);

    const auto texts = textsOf("en");
    // Gathers all gaps first, so that one run shows the complete list.
    std::string missing;
    for (const auto& [id, file] : named)
        if (!id.empty() && !texts.count(id)) missing += id + " in " + file + "\n";
    for (const auto& [name, id] : namesOfTexts())
        if (!texts.count(id)) missing += "texts::" + name + " names the missing text " + id + "\n";
    EXPECT_TRUE(missing.empty()) << missing;
}

TEST(TextIds, CodeShowsNumberedTextsByName) {
    std::map<std::string, std::string> names, shown;
    // Turns the map round, from id to name. If two constants share an id, the name that sorts last
    // is suggested.
    for (const auto& [name, id] : namesOfTexts()) names[id] = "texts::" + name;
    ASSERT_GT(names.size(), 1000u);
    for (const char* folder : {"Classes", "player", "tests"}) gather(folder, {"lang(\"", "flyHintById(\""}, shown);
    const auto texts = textsOf("en");
    // A number without an English text is not reported here, as a name wouldn't help it.
    for (const auto& [id, file] : shown)
        EXPECT_FALSE(isNumberedId(id) && texts.count(id)) << file << " shows the text " << id << " by number. Use "
                                                          << (names.count(id) ? names[id] : "a name, and add it to Classes/Ext/texts.h");
}
