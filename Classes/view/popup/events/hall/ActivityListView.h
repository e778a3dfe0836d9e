/*
 * Declares a popup page that acts as the data source of its own table, which gets one row, 640 by
 * 340, for each event held in m_events.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;

/// Page that lists the current, future and past events.
class ActivityListView : public PopupBaseView, public LayoutOwner, public TableViewDataSource {
public:
    static ActivityListView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;
    /// For samples: replaces the list with the node `events`.
    void showInPlaceOfList(Node* events);

private:
    void bindLayout(LayoutBinder& layout) override;
    void refreshDataList(Object* = nullptr);
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_events.size()); }
    Size cellSizeForTable(TableView*) override { return {640, 340}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

    // The row count is read from here, so reload the table after changing this list, or it keeps
    // working with the old count.
    std::vector<Ref<ActivityEventObj>> m_events;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<TableView> m_table;
};

}
