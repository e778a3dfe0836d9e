#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Reads tables like CCRapidXMLParser, but many groups from one text: inside one root element, the rows after a "Group"
/// element are that group's. What is missing reads as an empty dictionary.
class CCXMLParser : public Object {
public:
    /// False, and nothing changed, for a missing or damaged file.
    bool parseWithFile(const std::string& path);
    bool parseWithString(const std::string& text);
    Dictionary* getObjectByKey(const std::string& id) const;
    Dictionary* getGroupByKey(const std::string& name) const;

private:
    Dictionary m_rows, m_groups;
};

}
