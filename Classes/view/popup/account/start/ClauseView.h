#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Page with the terms of service. Unused in the game.
class ClauseView : public LayoutPopup, public TableViewDataSource {
public:
    static ClauseView* create();
    bool init() override;
    void onEnter() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_lines.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;

    std::vector<std::string> m_lines;
    std::vector<Size> m_sizes;
    CCSafeObject<Node> m_container, m_bottomNode;
};

}
