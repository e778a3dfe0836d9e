#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"

namespace game {

class CCLabelZD;

/// A war in a list. It counts down once a second, and tells the list when its time is over.
class AllianceWarRow : public TableViewCell, public LayoutOwner {
public:
    void onEnter() override;

protected:
    /// The attacker or his target.
    struct Party {
        std::string uid, abbr, name, pic;
        int picVer, tile;
        /// "X:12 Y:345".
        std::string place() const;
    };

    Party attacker() const;
    Party target() const;
    bool isAttacking() const { return m_war->mySide == 1; }
    void updateTime(float);
    virtual void showTime() = 0;

    Ref<AllianceTeamInfo> m_war;
};

/// A member's attack; a tap on either side shows it on the map.
class AllianceWarViewCell : public AllianceWarRow {
public:
    static AllianceWarViewCell* create(AllianceTeamInfo* war);
    bool init(AllianceTeamInfo* war);
    void setData(AllianceTeamInfo* war);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTime() override;

    // From the layout
    CCSafeObject<CCLabelZD> m_atkWalkLabel, m_atkWalkTimeLabel, m_selfAbbrLabel, m_selfNameLabel, m_selfPosLabel, m_enemyAbbrLabel,
        m_enemyNameLabel, m_enemyPosLabel;
    CCSafeObject<Node> m_head1, m_head2, m_signClick2, m_signClick4;
};

/// A rally of the alliance or an attack on it, with the first faces of both sides.
class AllianceWarViewGatherCell : public AllianceWarRow {
public:
    static AllianceWarViewGatherCell* create(AllianceTeamInfo* war);
    bool init(AllianceTeamInfo* war);
    void setData(AllianceTeamInfo* war);

private:
    /// The nodes of the own or of the enemy's half.
    struct Half {
        CCSafeObject<CCLabelZD> name, place, count;
        CCSafeObject<Node> leader;
        CCSafeObject<Sprite> icon;
        std::vector<CCSafeObject<Node>> faces, frames;
    };

    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Gives the number of faces beside the leader's.
    int setMember(Half& half, bool isAttacker);
    void showTime() override;
    void onHelpClick(Object* sender, ControlEvent event);

    Half m_self, m_enemy;

    // From the layout
    CCSafeObject<Node> m_atkNode, m_defNode, m_atkArrSpr, m_defArrSpr, m_clickNode;
    CCSafeObject<CCLabelZD> m_atkWalkLabel, m_defWalkLabel;
    CCSafeObject<Button> m_helpBtn;
};

}
