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

/// A page about one war: its target, its countdown, and a row for each march of the player's side. It closes when the war is over.
class WarDetailPage : public AllianceListPage {
public:
    void onEnter() override;
    void onExit() override;
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_members.size()); }
    /// Ids of the marches whose soldiers show.
    std::set<std::string> getUnfolded() const;

protected:
    bool load(const std::string& layoutName, AllianceTeamInfo* war);
    void bindLayout(LayoutBinder& layout) override;
    void startCountdown();
    /// `passed` is the share of the gathering or of the march that lies behind.
    virtual void showProgress(bool isGathering, float passed) = 0;
    /// The counts in the page's head.
    virtual void showCounts() = 0;

    bool isGathering() const;
    YuanJunInfo* playersMarch() const;
    /// A row that stands for a free place in the war.
    YuanJunInfo* freePlace(bool canUse) const;
    /// Leads to the march that joins the rally, if the player is ready for that.
    void joinRally();
    void showList();
    void jieSanAlliacne(Object* sender, ControlEvent event);

    Ref<AllianceTeamInfo> m_war;
    std::vector<Ref<YuanJunInfo>> m_members;
    CCSafeObject<CCLabelZD> m_statusTxt;

private:
    void updateTime(float);
    void onRowTapped(Object* uuid);
    void onMemberSentHome(Object* uid);
    void onArrivalChanged(Object* march);

    bool m_wasGathering = false;

    // From the layout
    CCSafeObject<CCLabelZD> m_targetPosTxt;
    CCSafeObject<Node> m_cityBaseNode;
};

}
