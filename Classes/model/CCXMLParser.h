#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// Reads tables from an XML text. Unused in the game, which uses `CCRapidXMLParser`.
class CCXMLParser : public Object {
public:
    bool parseWithFile(const std::string& path);
    bool parseWithString(const std::string& text);
    Dictionary* getObjectByKey(const std::string& id) const;
    Dictionary* getGroupByKey(const std::string& name) const;

private:
    Dictionary m_rows, m_groups;
};

}
