/*
 * Loads the game's static XML tables on first use and looks up their values by name. Whatever is
 * missing, be it a table, row or value, yields something empty instead of an error, so callers
 * need no checks before reading. `split` and `pairs` take apart the lists that are packed into
 * single values.
 */
#include "Tables.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <mutex>

#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace server {

// The fallback is static because the result is a reference.
const std::string& Row::text(const std::string& name) const {
    static const std::string missing;
    const auto found = m_values.find(name);
    return found == m_values.end() ? missing : found->second;
}

// Reads the leading number: "12x" gives 12, and missing or other text gives 0.
std::int64_t Row::number(const std::string& name) const { return std::strtoll(text(name).c_str(), nullptr, 10); }

double Row::real(const std::string& name) const { return std::strtod(text(name).c_str(), nullptr); }

namespace {
std::map<int, Row> read(const std::string& table) {
    std::map<int, Row> rows;
    const std::string contents = engine::Files::shared()->getString("xmlData/" + table + ".xml");
    tinyxml2::XMLDocument document;
    if (document.Parse(contents.data(), contents.size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) {
        engine::log::error("The local server cannot read the table %s", table.c_str());
        return rows;
    }
    for (auto* element = document.RootElement()->FirstChildElement(); element; element = element->NextSiblingElement()) {
        Row row;
        for (auto* value = element->FirstAttribute(); value; value = value->Next()) row.set(value->Name(), value->Value());
        // A later row with the same id replaces the earlier one; rows without an id share 0.
        rows[int(row.number("id"))] = row;
    }
    return rows;
}
}

// References stay valid while further tables are read, because a std::map does not move its
// elements. A table that cannot be read is kept as an empty one, so its error is logged once.
const std::map<int, Row>& tables::rows(const std::string& table) {
    static std::mutex mutex;
    static std::map<std::string, std::map<int, Row>> tables;
    std::lock_guard lock(mutex);
    const auto found = tables.find(table);
    return found != tables.end() ? found->second : tables[table] = read(table);
}

const Row& tables::row(const std::string& table, int id) {
    static const Row none;
    const auto& all = rows(table);
    const auto found = all.find(id);
    return found == all.end() ? none : found->second;
}

std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    for (size_t start = 0; start < text.size();) {
        // The last part has no separator behind it and ends with the text. "a||b" gives "a" and
        // "b".
        const size_t end = std::min(text.find(separator, start), text.size());
        if (end > start) parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

std::vector<std::pair<int, int>> pairs(const std::string& text) {
    std::vector<std::pair<int, int>> result;
    for (const std::string& part : split(text, '|')) {
        const auto values = split(part, ';');
        // A part with fewer than two values is skipped: "5;2|7" gives only {5, 2}.
        if (values.size() >= 2) result.emplace_back(std::atoi(values[0].c_str()), std::atoi(values[1].c_str()));
    }
    return result;
}

}
