#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// List of an alliance's members: the leader, then collapsible groups by rank. Officers also see the applicants.
class AllianceInfoMembersView : public LayoutPopup, public TableViewDataSource {
public:
    enum Mode { Browse = 0, PickForMove = 1 };

    static AllianceInfoMembersView* create(const std::string& allianceId, bool otherAlliance, int mode);
    bool init(const std::string& allianceId, bool otherAlliance, int mode);
    void onEnter() override;
    void onExit() override;
    void askServer() override { load(); }
    bool offersMembership() const override { return m_noAllianeNode->isVisible(); }

    /// Sorts online members before offline ones. Within both groups, the most powerful member comes first.
    static bool compareMember2(const AllianceInfoMember& a, const AllianceInfoMember& b);
    TableView* getTableView() const { return m_table; }
    const std::string& getAllianceId() const { return m_allianceId; }
    void setAllianceId(const std::string& id) { m_allianceId = id; }

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showNoAlliance();
    bool isOwnAlliance() const;
    bool hasMembersToShow() const;
    bool seesApplicants() const;

    void onHelpClick(Object* sender, ControlEvent event);
    void openJoinAlliance(Object* sender, ControlEvent event);
    void oninviteClick(Object* sender, ControlEvent event);
    void onmemberMailClick(Object* sender, ControlEvent event);
    void onLeaderTap();

    void load(Object* = nullptr);
    void onMembers(Object* answer);
    void onApplicants();
    void onTitleClick(Object* title);
    void onMemberChanged(Object* change);
    void onLeaderChanged(Object* change);
    void onMoveInvitationSent(Object*);

    void refresh(Object* = nullptr);
    void generalData();
    void addGroup(int rank, const std::string& name, const std::vector<AllianceInfoMember>& candidates);
    void refreshLeader();
    void showLeaderAge(float);

    std::string m_allianceId;
    bool m_otherAlliance = false;
    int m_mode = Browse;
    std::vector<AllianceInfoMember> m_members, m_applyList;
    /// The rows of the list. Each row contains either the title of one group, or one or two members.
    std::vector<std::vector<AllianceInfoMember>> m_rows;
    AllianceInfoMember m_leader;
    std::array<std::string, 5> m_groupNames;  // titles of ranks 1 to 5
    std::array<int, 6> m_foldFlags{};         // for each rank, from the leader to the applicants: 1 if the group is open, 0 if collapsed
    CCSafeObject<TableView> m_table;

    // Nodes from the layout
    CCSafeObject<Node> m_listContainer, m_listBg9Spr, m_bottomNode, m_noAllianeNode, m_leaderInfoBgNode, m_leaderInfoNode,
        m_leaderTouchNode, m_picNode;
    CCSafeObject<Sprite> m_onLineSpr;
    CCSafeObject<Button> m_helpBtn, m_inviteBtn, m_memberMailBtn;
    CCSafeObject<CCLabelZD> m_titleTxt, m_titleLabel, m_nameLabel, m_powerLabel, m_onlineLabel, m_offlineLabel, m_noAllianceTip,
        m_noAllianceTip1, m_btnJoinTitle;
};

}
