#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The game's rules as tables: rows by id, over all tables, and whole groups in the order of their file.
/// Nobody changes a row; what is missing reads as an empty dictionary.
class CCRapidXMLParser : public Object {
public:
    static CCRapidXMLParser* getInstance();
    /// Reads every table from the first folder or, where it is missing or damaged there, from the second.
    void loadXMLWithPathPriority(const std::string& first, const std::string& second);
    /// False, and nothing changed, for a missing or damaged file.
    bool initWithFile(const std::string& path);
    Dictionary* getObjectByKey(const std::string& id) const;
    Dictionary* getObjectByKey(int id) const { return getObjectByKey(std::to_string(id)); }
    Dictionary* getGroupByKey(const std::string& name) const;

private:
    Dictionary m_rows, m_groups;
};

}
