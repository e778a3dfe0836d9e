/*
 * Loads the tables of the rules from XML files and finds their rows by id and their groups by
 * name. A file's text is first checked for deep nesting, then parsed into a group, and the group
 * is kept in m_files with a checksum. Its rows are then entered in m_rows and the group in
 * m_groups, which the lookups read. A file whose text has not changed skips the parsing but is
 * entered again.
 */
#include "Classes/model/CCRapidXMLParser.h"

#include <rapidxml/rapidxml.hpp>

#include "Classes/Ext/numbers.h"
#include "engine/device/Files.h"

namespace game {

namespace {

// All rows share m_rows, so this order decides which row is found if two tables use the same id.
const char* const s_tables[] = {"activity_score",
                                "activity",
                                "arms",
                                "building",
                                "changeLanguage",
                                "goods",
                                "guide",
                                "language",
                                "loadingTips",
                                "lordDetails",
                                "monster",
                                "plot",
                                "position_unlock",
                                "RecourseRefresh",
                                "role",
                                "science",
                                "scienceType",
                                "ShopItem",
                                "status",
                                "task",
                                "vip",
                                "worldcastle",
                                "talent",
                                "alliancerights",
                                "threedays",
                                "office",
                                "position",
                                "field_monster",
                                "talkTips",
                                "endowment",
                                "train",
                                "territory_effect",
                                "territory",
                                "upgradeNotice",
                                "general",
                                "sk",
                                "alliancescience",
                                "achievement",
                                "medal",
                                "daily_quest",
                                "howtoPlay"};

/// Returns where the tag, comment or declaration that begins at `at` ends, by the rules of the XML parser.
std::size_t endOf(const std::string& text, std::size_t at) {
    const auto begins = [&](const std::string& start) { return text.compare(at, start.size(), start) == 0; };
    // For these three kinds, the result is the place where the closing signs begin, or npos if
    // they are missing. For a tag, it is the place of its ">", or the size of the text. Both
    // values for a missing end stop the loop in isTooDeep.
    if (begins("<!--")) return text.find("-->", at + 4);
    if (begins("<![CDATA[")) return text.find("]]>", at + 9);
    if (begins("<?")) return text.find("?>", at + 2);
    const bool isDocumentType = begins("<!DOCTYPE") && std::isspace(text[at + 9]), isTag = !begins("<!");
    int brackets = 0;
    char quote = 0, last = 0;
    // A quote begins a value only after an attribute's "=": the name of a tag may contain "=" and quotes.
    bool isInName = true;
    for (; at < text.size() && (brackets || quote || text[at] != '>'); ++at) {
        const char sign = text[at];
        // A document type may hold declarations in square brackets, and a ">" among them does not
        // end it.
        if (isDocumentType) brackets = std::max(0, brackets + (sign == '[') - (sign == ']'));
        if (quote) {
            // Inside a value, just the same kind of quote ends it. In <a b="x>y">, the first ">"
            // is therefore skipped and the tag ends at the second.
            if (sign == quote) quote = 0;
        } else if (isTag && !isInName && last == '=' && (sign == '"' || sign == '\'')) {
            quote = sign;
        }
        // Blanks do not change `last`, so the "=" is still remembered at the quote in b = "x".
        if (sign == ' ' || sign == '\t' || sign == '\r' || sign == '\n')
            isInName = false;
        else
            last = sign;
    }
    return at;
}

/// Returns whether elements are nested too deeply. The parser is recursive, so deep nesting would overflow the stack; valid tables are
/// flat.
bool isTooDeep(const std::string& text) {
    constexpr int deepest = 16;
    int depth = 0;
    for (std::size_t at = text.find('<'); at < text.size(); at = text.find('<', at)) {
        // Must be read before `at` moves to the end of the tag. If "<" is the last sign, this
        // reads the terminating zero of the string, which is allowed.
        const char kind = text[at + 1];
        at = endOf(text, at);
        if (kind == '/') --depth;
        // Just an opening tag with content adds a level. In <Group><a/></Group>, Group raises the
        // depth to 1, <a/> leaves it there, and </Group> brings it back to 0.
        if (kind == '/' || kind == '!' || kind == '?' || at >= text.size() || text[at - 1] == '/') continue;
        if (++depth > deepest) return true;
    }
    return false;
}

/// Returns the rows of a table by id, and sets `name` to its name. If the text is invalid, returns null or throws `rapidxml::parse_error`.
Ref<Dictionary> parse(std::string& text, std::string& name) {
    if (isTooDeep(text)) return nullptr;
    rapidxml::xml_document<> document;
    // The parser works in place: it writes into the text, and its nodes point there. The text must
    // therefore outlive the document and cannot be used as the file's content afterwards.
    document.parse<0>(&text[0]);
    auto* root = document.first_node();
    // The table's name is the value of the first attribute, whatever that attribute is called.
    if (!root || std::string(root->name()) != "Group" || !root->first_attribute()) return nullptr;
    name = root->first_attribute()->value();
    Ref<Dictionary> group = Dictionary::create();
    for (auto* element = root->first_node(); element; element = element->next_sibling()) {
        // Text or CDATA between the rows makes nodes too, and these have no attributes to read.
        if (element->type() != rapidxml::node_element) continue;
        Dictionary* row = Dictionary::create();
        for (auto* attribute = element->first_attribute(); attribute; attribute = attribute->next_attribute())
            row->setString(attribute->value(), attribute->name());
        // One row without an id rejects the whole table, so a table is never entered in part.
        if (!row->has("id")) return nullptr;
        group->setObject(row, row->stringForKey("id"));
    }
    return group;
}

}

CCRapidXMLParser* CCRapidXMLParser::getInstance() {
    static auto* instance = new CCRapidXMLParser;
    return instance;
}

void CCRapidXMLParser::loadXMLWithPathPriority(const std::string& first, const std::string& second) {
    // The second folder is tried for each table by itself, so the tables in use may come from
    // both.
    for (const char* table : s_tables)
        if (!initWithFile(first + table + ".xml")) initWithFile(second + table + ".xml");
}

bool CCRapidXMLParser::initWithFile(const std::string& path) {
    std::string text;
    if (!Files::shared()->read(path, text)) return false;
    // The tables are read again after a change of language, but hardly ever change.
    Table& table = m_files[path];
    // Has to be taken before parse(), which changes the text.
    const std::size_t checksum = std::hash<std::string>()(text);
    if (!table.group || table.checksum != checksum) {
        // Drops the old group first. If parse() throws, the group stays null, which is reported
        // below and makes the next call parse again.
        table = {checksum, "", nullptr};
        try {
            table.group = parse(text, table.name);
        } catch (const rapidxml::parse_error&) {
        }
    }
    if (!table.group) {
        log::error("table %s is damaged", path.c_str());
        return false;
    }
    // Done for an unchanged file as well, because a file from another folder may have entered a
    // table of the same name since. Loading folder A, then B, then A again must bring back the
    // rows of A.
    m_groups.setObject(table.group, table.name);
    for (const std::string& id : table.group->keys()) m_rows.setObject(table.group->objectForKey(id), id);
    return true;
}

Dictionary* CCRapidXMLParser::getObjectByKey(const std::string& id) const {
    Dictionary* row = m_rows.dictForKey(id);
    return row ? row : Dictionary::create();
}

Dictionary* CCRapidXMLParser::getGroupByKey(const std::string& name) const {
    Dictionary* group = m_groups.dictForKey(name);
    return group ? group : Dictionary::create();
}

// Type 1000 and level 3 lead to the row with the id 1003.
Dictionary* rowOfLevel(int type, int level) { return CCRapidXMLParser::getInstance()->getObjectByKey(plus(type, level)); }

}
