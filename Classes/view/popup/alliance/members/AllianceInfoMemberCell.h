#pragma once

#include <array>
#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceInfoMember.h"

namespace game {

class CCLabelZD;

/// One member in the member list. A tap opens what can be done with him, or invites him to move.
class AllianceInfoMemberCell : public Node, public LayoutOwner {
public:
    static AllianceInfoMemberCell* create(int mode);
    bool init(int mode);
    void onEnter() override;
    /// Keeps a copy; null shows nothing.
    virtual void setData(const AllianceInfoMember* member);
    void inviteTeleport();
    /// What a tap on a member does in this mode of the list.
    static void choose(const AllianceInfoMember& member, int mode);

    /// "2h ago".
    static std::string lastSeenText(int offLineTime);
    /// Only fellow members learn who is online.
    static void showPresence(const AllianceInfoMember& member, CCLabelZD* online, CCLabelZD* offline);

protected:
    bool load(const char* layoutName, int mode);
    void bindLayout(LayoutBinder& layout) override;

private:
    using Node::init;
    void showAge(float) { showPresence(m_member, m_onlineLabel, m_offlineLabel); }
    void onTap();

    int m_mode = 0;
    AllianceInfoMember m_member;

    // From the layout
    CCSafeObject<Node> m_headIcon, m_clickNode1;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerTxt, m_onlineLabel, m_offlineLabel;
};

/// The same tile with the flag of the member's rank, which is grey while he is away.
class AllianceOneMembersCell : public AllianceInfoMemberCell {
public:
    static AllianceOneMembersCell* create(int mode);
    bool init(int mode);
    void setData(const AllianceInfoMember* member) override;

private:
    void bindLayout(LayoutBinder& layout) override;

    // From the layout
    CCSafeObject<Node> m_titleFlag;
    CCSafeObject<CCLabelZD> m_powerValue;
};

/// A group's title on its own: the number of the rank, its name and the arrow that tells whether it is open.
class AllianceTitleRankCell : public Node, public LayoutOwner {
public:
    static AllianceTitleRankCell* create(const AllianceInfoMember& title);
    bool init(const AllianceInfoMember& title);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    // From the layout
    CCSafeObject<Node> m_arrow;
    CCSafeObject<CCLabelZD> m_rankTxt, m_titleTxt;
};

/// A row of the member list: the title of a group, up to two members, or the buttons for mail, rights and leaving.
class AllianceInfoMembersCell : public TableViewCell, public LayoutOwner {
public:
    /// A record of this rank stands for the row of buttons.
    static constexpr int buttonsRank = -99;

    static AllianceInfoMembersCell* create(int mode);
    bool init(int mode);
    void bind(const AllianceInfoMember* left, const AllianceInfoMember* right, bool);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTitle(const AllianceInfoMember& title);
    void showButtons();
    void showMember(int place, const AllianceInfoMember* member);
    void onTitleTap();
    void onMailClick(Object* sender, ControlEvent event);
    void onRightsClick(Object* sender, ControlEvent event);
    void onLeaveClick(Object* sender, ControlEvent event);

    int m_mode = 0, m_rank = 0;
    std::array<CCSafeObject<AllianceInfoMemberCell>, 2> m_tiles;

    // From the layout
    CCSafeObject<Node> m_infoNode, m_rankNode, m_bg, m_arrow, m_rankIcon, m_btnNode;
    CCSafeObject<Button> m_btn1, m_btn2, m_btn4;
    CCSafeObject<Label> m_titleTxt;
    CCSafeObject<CCLabelZD> m_numTxt;
};

}
