#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Reader for tables like those of CCRapidXMLParser, but with many groups in one text: inside the root element, the rows after a "Group"
/// element belong to that group. For a missing row or group, the functions return an empty dictionary.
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
