#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// List of the members to whom the player can send soldiers. Unused in the game.
class YuanJunView : public AllianceListPage {
public:
    static YuanJunView* create();
    ~YuanJunView() override;
    bool init() override;
    void onEnter() override;
    void updateInfo();

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_members.size()); }
    Size cellSizeForTable(TableView*) override { return {604, 145}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;

    std::vector<Ref<PlayerInfo>> m_members;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_infoTxt;
};

/// Row of `YuanJunView` for one member.
class YuanJunCell : public TableViewCell, public LayoutOwner {
public:
    static YuanJunCell* create(const PlayerInfo* member);
    bool init(const PlayerInfo* member);
    void setData(const PlayerInfo* member);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onBtnHelpClick(Object* sender, ControlEvent event);

    int m_tile = 0;

    // Nodes from the layout
    CCSafeObject<Node> m_head;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerTxt;
    CCSafeObject<Button> m_btnHelp;
};

}
