#pragma once

#include <string>
#include <unordered_map>

#include "Classes/engine.h"

namespace game {

/// The tables of the game's rules. A row is found by its id across all tables; a group has all rows of one table in the order of its file.
/// Callers must not change a row. For a missing row or group, the functions return an empty dictionary.
class CCRapidXMLParser : public Object {
public:
    static CCRapidXMLParser* getInstance();
    /// Reads every table from the folder `first`. If a table is missing or damaged there, reads it from the folder `second`.
    void loadXMLWithPathPriority(const std::string& first, const std::string& second);
    /// Reads the table in this file. Returns false and changes nothing if the file is missing or damaged.
    bool initWithFile(const std::string& path);
    Dictionary* getObjectByKey(const std::string& id) const;
    Dictionary* getObjectByKey(int id) const { return getObjectByKey(std::to_string(id)); }
    Dictionary* getGroupByKey(const std::string& name) const;

private:
    /// A parsed file. `checksum` is that of its text.
    struct Table {
        std::size_t checksum = 0;
        std::string name;
        Ref<Dictionary> group;
    };
    Dictionary m_rows, m_groups;
    std::unordered_map<std::string, Table> m_files;
};

/// Returns the row for one level of a building, a research or the lord. The ids of these rows are `type` + level.
Dictionary* rowOfLevel(int type, int level);

}
