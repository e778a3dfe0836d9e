/*
 * The popup is the data source of its own table, so the table asks it for the number of rows,
 * their size and their cells. The count is read from m_shown, which is kept apart from m_all, and
 * a row is built around one AllianceShieldInfo entry. The popup and its rows both get their nodes
 * and button handlers through bindLayout.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceShieldInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// List of the players and alliances that are blocked from the alliance's message board, each with a button to unblock.
class AllianceUnlockView : public LayoutPopup, public TableViewDataSource {
public:
    static AllianceUnlockView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_shown.size()); }
    // The size is the same for each row, so the content grows by 143 per entry: 4 entries need a
    // height of 572.
    Size cellSizeForTable(TableView*) override { return {594, 143}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onTab1Click(Object* sender, ControlEvent event);
    void onTab2Click(Object* sender, ControlEvent event);
    void showTab(int type);
    void onList(Object* answer);
    void onLifted(Object* uuid);
    void getShowData();

    int m_type = AllianceShieldInfo::BlockedPlayer;
    bool m_isListed = false;
    // Only m_shown decides the row count: 3 entries there give 3 rows, however many m_all holds.
    // After a change to m_shown, the table has to be reloaded, or it goes on with the old count.
    std::vector<CCSafeObject<AllianceShieldInfo>> m_all, m_shown;
    CCSafeObject<TableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_container, m_BgNode;
    CCSafeObject<Button> m_tab1, m_tab2;
    CCSafeObject<CCLabelZD> m_tip;
};

/// Row for a blocked player or alliance.
class AllianceUnlockCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceUnlockCell* create(AllianceShieldInfo* entry);
    bool init(AllianceShieldInfo* entry);
    void setCellData(AllianceShieldInfo* entry);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onUnBlockClick(Object* sender, ControlEvent event);

    CCSafeObject<AllianceShieldInfo> m_entry;

    // Nodes from the layout
    CCSafeObject<Node> m_picContainer;
    CCSafeObject<CCLabelZD> m_nameText;
    CCSafeObject<Button> m_unBlockBtn;
};

}
