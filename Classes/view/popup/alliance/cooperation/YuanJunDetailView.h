#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/YuanJunInfo.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// List of the allied soldiers in the player's city, with buttons to send them home.
class YuanJunDetailView : public AllianceListPage {
public:
    static YuanJunDetailView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_marches.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void askForList(Object* = nullptr);
    void getServerData(Object* answer);
    void removeOneCell(Object* uuid);
    void showCapacity(Object* = nullptr);
    void showList();

    std::vector<Ref<YuanJunInfo>> m_marches;
    int m_capacity = 0;
    bool m_isAnswered = false;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_tip, m_currentCntTitle1, m_numTxt, m_totalTxt, m_currentCntTitle, m_currentCntTxt;
    CCSafeObject<Node> m_progrossBar, m_currentCntNode;
};

/// Row for one ally's march, with its soldiers by type.
class YuanJunDetailCell : public TableViewCell, public LayoutOwner {
public:
    static YuanJunDetailCell* create(YuanJunInfo* march);
    bool init(YuanJunInfo* march);
    void setData(YuanJunInfo* march);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onSendHomeClick(Object* sender, ControlEvent event);

    Ref<YuanJunInfo> m_march;

    // Nodes from the layout
    CCSafeObject<Node> m_icon, m_bg, m_soldierNode, m_rootNode;
    CCSafeObject<CCLabelZD> m_playerName, m_powerTxt, m_numTxt;
    CCSafeObject<Button> m_sendHomeBtn;
};

/// One type of soldier in a march. The node's position is its upper left corner.
class YuanJunSoldierCell : public Node, public LayoutOwner {
public:
    static YuanJunSoldierCell* create(const Dictionary* troop);
    bool init(const Dictionary* troop);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<Node> m_icon;
    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt, m_lvTxt;
};

/// Number of lines for a march's soldiers, with two types per line.
int troopLines(const YuanJunInfo& march);

}
