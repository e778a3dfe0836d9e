#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Unused in the game, which reads its tables with `CCRapidXMLParser`. Reads an XML text that contains several tables. Each "Group" element
/// below the root begins a table, named by its first attribute: the rows in it and after it, up to the next "Group", belong to it. For a
/// missing row or table, the functions return an empty dictionary.
class CCXMLParser : public Object {
public:
    /// Reads the groups in this file. Returns false and changes nothing if the file is missing or damaged.
    bool parseWithFile(const std::string& path);
    bool parseWithString(const std::string& text);
    Dictionary* getObjectByKey(const std::string& id) const;
    Dictionary* getGroupByKey(const std::string& name) const;

private:
    Dictionary m_rows, m_groups;
};

}
