/*
 * Pairs a popup that is the data source of its own table with the row type which that table shows.
 * The popup keeps the members in m_rows, and the table asks it for their number, the size of a row
 * and the cell at an index. A row holds one member and hands it on when its button is pressed.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// List of the other members, each with a button to send resources. The game opens `AllianceInfoMembersView` instead.
class AllianceMarketView : public LayoutPopup, public TableViewDataSource {
public:
    static AllianceMarketView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;
    // Reads the visibility that init gave the node, so it needs a successful init first.
    bool offersMembership() const override { return m_noAllianeNode->isVisible(); }

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rows.size()); }
    // The table spaces the rows by this size, while a row takes its own size from its layout;
    // change both together.
    Size cellSizeForTable(TableView*) override { return {604, 145}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void openJoinAlliance(Object* sender, ControlEvent event);
    void updateInfo(Object*);

    // Sorted by ascending rank. A table index is an index in here, so reload the table after
    // changing it.
    std::vector<CCSafeObject<PlayerInfo>> m_rows;
    CCSafeObject<TableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_infoList, m_noAllianeNode;
    CCSafeObject<CCLabelZD> m_infoTxt, m_noAllianceTip;
    CCSafeObject<Button> m_btnJoin;
};

/// Row of `AllianceMarketView` for one member.
class AllianceMarketCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceMarketCell* create(PlayerInfo* member);
    bool init(PlayerInfo* member);
    void setData(PlayerInfo* member);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onBtnHelpClick(Object* sender, ControlEvent event);

    CCSafeObject<PlayerInfo> m_member;

    // Nodes from the layout
    CCSafeObject<Node> m_head;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerTxt;
    CCSafeObject<Button> m_btnHelp;
};

}
