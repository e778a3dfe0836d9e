#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Scrollable list of a long text's paragraphs. Their heights are measured a few at a time, as the reader gets near them.
class KoreaTextTab : public Node, public TableViewDataSource {
public:
    /// Creates the list. The list fills `container` and becomes its child.
    static KoreaTextTab* create(const std::vector<std::string>& paragraphs, Node* container);
    bool init(const std::vector<std::string>& paragraphs, Node* container);
    void update(float seconds) override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_heights.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using Node::init;

    std::vector<std::string> m_paragraphs;
    std::vector<float> m_heights;
    CCSafeObject<TableView> m_table;
};

}
