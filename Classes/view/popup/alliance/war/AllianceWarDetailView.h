#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/model/alliance/YuanJunInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/alliance/war/WarDetailPage.h"

namespace game {

class CCLabelZD;

/// Unused older version of `AllianceWarDetailPopupView`, with a separate row for each free place in a rally.
class AllianceWarDetailView : public WarDetailPage {
public:
    static AllianceWarDetailView* create(AllianceTeamInfo* war);
    bool init(AllianceTeamInfo* war);
    void onEnter() override;
    /// Whether the list shows the marches of the attackers. If not, it shows those of the defenders.
    bool getIsAttackPer() const { return m_war->battleType == AllianceTeamInfo::Attack || isOwnRally(); }

    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showSides();
    void dropButtonBar();
    void addFreePlaces();
    void showProgress(bool isGathering, float passed) override;
    void showCounts() override;
    void onJoinTapped(Object*) { joinRally(); }
    void onAttackClick(Object* sender, ControlEvent event);
    void onSupportClick(Object* sender, ControlEvent event);
    void onGoHomeClick(Object* sender, ControlEvent event);
    bool isLeaderSelf() const;
    bool isOwnRally() const { return m_war->battleType == AllianceTeamInfo::Rally; }

    // Nodes from the layout
    CCSafeObject<Node> m_posNode1, m_attNode, m_defNode, m_clipperNode, m_fireNode1, m_fireNode2;
    CCSafeObject<NineSlice> m_progress;
    CCSafeObject<CCLabelZD> m_txtNum1, m_armyNum, m_battleTxt, m_targetTitle, m_teamTargetTxt, m_teamTitle, m_leaderTxt;
    CCSafeObject<Button> m_jieSanBtn, m_attackBtn, m_supportBtn, m_goHomeBtn;
};

/// Row of `AllianceWarDetailView`: a march, a free place, or the note at the end of the list.
class AllianceTeamDetailCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceTeamDetailCell* create(YuanJunInfo* march, bool isLeaderSelf);
    static float heightOf(const YuanJunInfo& march, bool isLeaderSelf);
    bool init(YuanJunInfo* march, bool isLeaderSelf);
    void setData(YuanJunInfo* march, bool isLeaderSelf);
    void onEnter() override;

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Whether the row shows `m_buttonNode`. Only the leader sees it, below an ally's opened march.
    static bool hasButtons(const YuanJunInfo& march, bool isLeaderSelf);
    void showMarch();
    void updateTime(float);
    void onTap();
    void onSpeedClick(Object* sender, ControlEvent event);

    Ref<YuanJunInfo> m_march;

    // Nodes from the layout
    CCSafeObject<NineSlice> m_renderBg;
    CCSafeObject<Node> m_moveNode, m_unUseNode, m_icon, m_arrow, m_funNode, m_progress, m_soldierNode, m_buttonNode;
    CCSafeObject<CCLabelZD> m_nameTxt, m_armyNum, m_statusTxt, m_tipTxt, m_proTxt, m_scienceTxt;
    CCSafeObject<Button> m_speedBtn, m_goHomeBtn, m_daJieBtn;
};

}
