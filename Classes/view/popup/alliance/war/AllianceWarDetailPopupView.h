#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/alliance/war/WarDetailPage.h"

namespace game {

class CCLabelZD;

/// Page about a rally of the alliance, or about an attack on it.
class AllianceWarDetailPopupView : public WarDetailPage {
public:
    static AllianceWarDetailPopupView* create(AllianceTeamInfo* war, bool fromMarchSetup);
    bool init(AllianceTeamInfo* war);
    void onEnter() override;
    void askServer() override;
    /// Whether one of the listed marches is the player's.
    bool getIsAttackPer() const { return playersMarch() != nullptr; }

    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void listMarches();
    void keepUpToDate(float);
    void onWarsArrived(Object* answer);
    void initDetailLabels();
    void showTarget(const AllianceTeamInfo& war);
    void initEmptyCell();
    void showProgress(bool isGathering, float passed) override;
    void showCounts() override;
    void onJoinTapped(Object*);
    void openResults(Object*);
    bool isDefence() const { return m_war->mySide == 0; }
    /// Whether the player leads the rally or is the target of the attack.
    bool isLeaderSelf() const;

    bool m_isAsking = false;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_targetLabel, m_targetTitle, m_teamLabel, m_teamCountLabel, m_gatherLabel, m_gatherProLabel;
    CCSafeObject<Node> m_clickNode, m_defPro, m_atkPro, m_proBaseNode;
    CCSafeObject<Button> m_dismissBtn;
};

}
