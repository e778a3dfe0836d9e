#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"
#include "Classes/view/popup/alliance/war/AllianceWarRows.h"

namespace game {

class CCLabelZD;

/// Unused older version of `AllianceWarPopupView`: all wars in large rows, and a separate tab for wars against monsters.
class AllianceWarView : public AllianceListPage {
public:
    static AllianceWarView* create(int tab);
    bool init(int tab);
    void onEnter() override;
    void askServer() override;

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_shownTeams.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void updateInfo(Object* answer);
    void refresh(Object* = nullptr);
    void showWars();
    void onClickResult(Object* sender, ControlEvent event);
    void onTabClick(Object* sender, ControlEvent event);

    std::vector<Ref<AllianceTeamInfo>> m_allTeams, m_shownTeams;
    int m_tabIndex = 0;

    // Nodes from the layout
    CCSafeObject<Node> m_tabNode;
    CCSafeObject<CCLabelZD> m_infoTxt;
    std::vector<CCSafeObject<Button>> m_tab;
    CCSafeObject<Button> m_btnResult;
};

/// Row of `AllianceWarView` for a single march, a rally or a siege.
class AllianceWarCell : public AllianceWarRow {
public:
    static AllianceWarCell* create(AllianceTeamInfo* war);
    static float heightOf(const AllianceTeamInfo& war);
    bool init(AllianceTeamInfo* war);
    void setData(AllianceTeamInfo* war);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showSides();
    void showTarget();
    void showTerritory();
    /// Shows the first members' portraits, then a free place if the rally has one. Returns the number of members shown.
    int showHeads(Node* row);
    void showTime() override;
    void onTeamTapped();

    // Nodes from the layout
    CCSafeObject<Node> m_bg, m_topNode, m_signClick1, m_signClick3, m_head1, m_head2, m_teamNode2, m_teamHeadNode1, m_posNode2,
        m_cityIconNode, m_targetNode;
    CCSafeObject<Node> m_territoryNode, m_tHeadNode2, m_tPosNode, m_tPicNode;
    CCSafeObject<CCLabelZD> m_tTitleTxt, m_tStatusTxt, m_tTimeTxt, m_tNameTxt, m_tTargetTxt, m_tCoordTxt, m_tNumTxt;
    CCSafeObject<Sprite> m_signSpr1, m_signSpr2;
    CCSafeObject<NineSlice> m_titleBar;
    CCSafeObject<CCLabelZD> m_sTitleTxt, m_sStatusTxt, m_sTxt1, m_sTxt2, m_sTxt3, m_sTxt4, m_targetTitle, m_teamTargetPosTxt1;
    CCSafeObject<CCLabelZD> m_teamStatusTxt, m_teamAction1;
};

/// Portrait of a participant in a rally, or a free place.
class AllianceWarHeadCell : public Node, public LayoutOwner {
public:
    /// `level` is only used for monsters.
    static AllianceWarHeadCell* create(const std::string& picture, const std::string& uid = "", int pictureVersion = 0, int level = 0);
    bool init(const std::string& picture, const std::string& uid, int pictureVersion, int level);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<Node> m_iconNode;
};

}
