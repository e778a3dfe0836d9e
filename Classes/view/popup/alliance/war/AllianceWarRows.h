#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"

namespace game {

class CCLabelZD;

/// Base class of rows for a war. The row shows a countdown, and notifies the list when the countdown ends.
class AllianceWarRow : public TableViewCell, public LayoutOwner {
public:
    void onEnter() override;

protected:
    /// One party of the war: the attacker or the target.
    struct Party {
        std::string uid, abbr, name, pic;
        int picVer, tile;
        /// Returns a text such as "X:12 Y:345".
        std::string place() const;
    };

    Party attacker() const;
    Party target() const;
    bool isAttacking() const { return m_war->mySide == 1; }
    void updateTime(float);
    virtual void showTime() = 0;

    Ref<AllianceTeamInfo> m_war;
};

/// Row for an attack by a single march. A tap on either side shows that side on the map.
class AllianceWarViewCell : public AllianceWarRow {
public:
    static AllianceWarViewCell* create(AllianceTeamInfo* war);
    bool init(AllianceTeamInfo* war);
    void setData(AllianceTeamInfo* war);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTime() override;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_atkWalkLabel, m_atkWalkTimeLabel, m_selfAbbrLabel, m_selfNameLabel, m_selfPosLabel, m_enemyAbbrLabel,
        m_enemyNameLabel, m_enemyPosLabel;
    CCSafeObject<Node> m_head1, m_head2, m_signClick2, m_signClick4;
};

/// Row for a rally, or for an attack on the alliance, with the portraits of the first participants on both sides.
class AllianceWarViewGatherCell : public AllianceWarRow {
public:
    static AllianceWarViewGatherCell* create(AllianceTeamInfo* war);
    bool init(AllianceTeamInfo* war);
    void setData(AllianceTeamInfo* war);

private:
    /// Nodes of one side, either the alliance's or the enemy's.
    struct Half {
        CCSafeObject<CCLabelZD> name, place, count;
        CCSafeObject<Node> leader;
        CCSafeObject<Sprite> icon;
        std::vector<CCSafeObject<Node>> faces, frames;
    };

    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Fills one side and returns the number of portraits beside the leader's.
    int setMember(Half& half, bool isAttacker);
    void showTime() override;
    void onHelpClick(Object* sender, ControlEvent event);

    Half m_self, m_enemy;

    // Nodes from the layout
    CCSafeObject<Node> m_atkNode, m_defNode, m_atkArrSpr, m_defArrSpr, m_clickNode;
    CCSafeObject<CCLabelZD> m_atkWalkLabel, m_defWalkLabel;
    CCSafeObject<Button> m_helpBtn;
};

}
