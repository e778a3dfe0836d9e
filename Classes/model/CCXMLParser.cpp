/*
 * Parses XML text with tinyxml2 and adds its rows to m_rows by id and to the group they belong to
 * in m_groups.
 */
#include "Classes/model/CCXMLParser.h"

#include <tinyxml2.h>
#include "engine/device/Files.h"

namespace game {

namespace {
/// Collects the rows of a text, and adds each to the group whose "Group" element precedes it.
class RowCollector : public tinyxml2::XMLVisitor {
public:
    RowCollector(Dictionary& rows, Dictionary& groups) : m_rows(rows), m_groups(groups) {}

    bool VisitEnter(const tinyxml2::XMLElement& element, const tinyxml2::XMLAttribute* first) override {
        // The root is just entered, whatever its name, and its children are looked at next.
        if (element.Parent()->ToDocument()) return true;
        if (std::string(element.Name()) == "Group") {
            // A "Group" without attributes sets the group to null, so the rows after it are
            // skipped until the next named one.
            m_group = first ? Dictionary::create() : nullptr;
            if (m_group) m_groups.setObject(m_group, first->Value());
            // Going on into the children means that rows inside a "Group" element are collected
            // like those that follow it.
            return true;
        }
        if (m_group && element.Attribute("id")) addRow(first);
        // Elements inside a row are not visited.
        return false;
    }

private:
    void addRow(const tinyxml2::XMLAttribute* first) {
        Dictionary* row = Dictionary::create();
        for (const auto* attribute = first; attribute; attribute = attribute->Next()) row->setString(attribute->Value(), attribute->Name());
        for (Dictionary* table : {&m_rows, m_group}) table->setObject(row, row->stringForKey("id"));
    }

    Dictionary& m_rows;
    Dictionary& m_groups;
    Dictionary* m_group = nullptr;
};

Dictionary* orEmpty(Dictionary* found) { return found ? found : Dictionary::create(); }
}

bool CCXMLParser::parseWithFile(const std::string& path) {
    std::string text;
    return Files::shared()->isFileExist(path) && Files::shared()->read(path, text) && parseWithString(text);
}

bool CCXMLParser::parseWithString(const std::string& text) {
    tinyxml2::XMLDocument document;
    // The whole text is parsed before a row is added, so invalid XML leaves both dictionaries
    // unchanged.
    if (document.Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) return false;
    RowCollector collector(m_rows, m_groups);
    document.RootElement()->Accept(&collector);
    return true;
}

Dictionary* CCXMLParser::getObjectByKey(const std::string& id) const { return orEmpty(m_rows.dictForKey(id)); }

Dictionary* CCXMLParser::getGroupByKey(const std::string& name) const { return orEmpty(m_groups.dictForKey(name)); }

}
