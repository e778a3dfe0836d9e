#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/YuanJunInfo.h"
#include "Classes/view/popup/mail/reports/content/MailTroopCells.h"

namespace game {

class CCLabelZD;

/// Row for one march of a rally or a defence, or for a free place. A tap on a march shows or hides its soldiers.
class AllianceWarDetailViewCell : public TableViewCell, public LayoutOwner {
public:
    /// If `isLeaderSelf` is true, the player leads this side of the war and can send the marches of allies home.
    static AllianceWarDetailViewCell* create(YuanJunInfo* march, Node* list, bool isLeaderSelf, int battleType, const std::string& teamId,
                                             int targetType);
    static float heightOf(const YuanJunInfo& march);
    bool init(YuanJunInfo* march, bool isLeaderSelf);
    void setData(YuanJunInfo* march, bool isLeaderSelf);
    void onEnter() override;

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showSoldiers();
    void updateTime(float);
    /// Whether it is too late to take this free place.
    bool isTooLate() const;
    void onTap();
    void onSpeedupClick(Object* sender, ControlEvent event);
    void onDismissClick(Object* sender, ControlEvent event);

    Ref<YuanJunInfo> m_march;
    bool m_isLeaderSelf = false;

    // Nodes from the layout
    CCSafeObject<Node> m_TopNode, m_baseNode, m_normalNode, m_addNode, m_headNode, m_leaderHeadBg, m_arrowSpr, m_clickHeadNode, m_bg9Spr,
        m_addSpr;
    CCSafeObject<CCLabelZD> m_leaderNameLabel, m_armyLabel, m_armyCountLabel, m_hasGatherLabel, m_gatheringLabel, m_addLabel;
    CCSafeObject<Button> m_dismissBtn, m_speedupBtn;
};

/// One type of soldier in a march's row. The node's position is its upper left corner.
class AllianceSoldierCell : public MailSoldierCell {
public:
    static AllianceSoldierCell* create(const std::string& armyId, int count);
    bool init(const std::string& armyId, int count);
};

}
