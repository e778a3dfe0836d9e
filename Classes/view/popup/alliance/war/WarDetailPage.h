#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/model/alliance/YuanJunInfo.h"
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

namespace game {

class CCLabelZD;

/// Base class of pages about one war: the target, the countdown, and a row for each march on the player's side. The
/// page closes when the war is over.
class WarDetailPage : public AllianceListPage {
public:
    void onEnter() override;
    void onExit() override;
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_members.size()); }
    /// Ids of the marches whose rows are open and show the soldiers.
    std::set<std::string> getUnfolded() const;

protected:
    bool load(const std::string& layoutName, AllianceTeamInfo* war);
    void bindLayout(LayoutBinder& layout) override;
    void startCountdown();
    /// `passed` is the progress of the gathering or of the march, from 0 to 1.
    virtual void showProgress(bool isGathering, float passed) = 0;
    /// Updates the numbers of marches and soldiers in the page's header, and the buttons that depend on the marches.
    virtual void showCounts() = 0;

    bool isGathering() const;
    YuanJunInfo* playersMarch() const;
    /// Creates the data of the row for a free place.
    YuanJunInfo* freePlace(bool canUse) const;
    /// Opens the march that joins the rally, if the player is able to join.
    void joinRally();
    void showList();
    void jieSanAlliacne(Object* sender, ControlEvent event);

    Ref<AllianceTeamInfo> m_war;
    std::vector<Ref<YuanJunInfo>> m_members;
    CCSafeObject<CCLabelZD> m_statusTxt;

private:
    void updateTime(float);
    void onRowTapped(Object* uuid);
    void onMemberSentHome(Object* uuid);
    void onArrivalChanged(Object* march);

    bool m_wasGathering = false;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_targetPosTxt;
    CCSafeObject<Node> m_cityBaseNode;
};

}
