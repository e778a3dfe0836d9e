/*
 * Declares the mall view, which acts as the data source of its own table: the row count and the
 * rows both come from m_entryIds.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// The mall, which sells items for gold: entries by category, two in each row.
class StoreMallView : public Node, public LayoutOwner, public TableViewDataSource {
public:
    static StoreMallView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void refreshView(Object* = nullptr);

    // Rounds up, so that an odd last entry gets its own row: 5 entries give 3 rows, and 0 give 0.
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_entryIds.size() + 1) / 2; }
    Size cellSizeForTable(TableView*) override { return {540, 162}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onClickTab(Object* sender, ControlEvent event);
    void generateData();

    int m_tab = 0, m_cityLevel = 0;
    std::vector<int> m_entryIds;
    // The size must match the number of rows in s_tabs.
    std::vector<CCSafeObject<Button>> m_tabs{5};
    CCSafeObject<Node> m_infoList;
    CCSafeObject<TableView> m_table;
};

}
