#pragma once

#include <array>
#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/alliance/AllianceInfoMember.h"

namespace game {

class CCLabelZD;

/// Tile for one member in the list of members. A tap is handled by `choose`.
class AllianceInfoMemberCell : public Node, public LayoutOwner {
public:
    static AllianceInfoMemberCell* create(int mode);
    bool init(int mode);
    void onEnter() override;
    /// Shows a copy of this member's data. Null hides the tile.
    virtual void setData(const AllianceInfoMember* member);
    void inviteTeleport();
    /// Handles a tap on the member. In the mode `Browse`, opens the member's dialog. In the mode `PickForMove`, offers to invite the member
    /// to move to the map tile that the player has chosen.
    static void choose(const AllianceInfoMember& member, int mode);

    /// Returns how long ago the member was last online, such as "2h ago".
    static std::string lastSeenText(int offLineTime);
    /// Shows whether the member is online. Only members of the same alliance see this.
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

    // Nodes from the layout
    CCSafeObject<Node> m_headIcon, m_clickNode1;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerTxt, m_onlineLabel, m_offlineLabel;
};

/// Tile that also has the flag of the member's rank. Unused in the game.
class AllianceOneMembersCell : public AllianceInfoMemberCell {
public:
    static AllianceOneMembersCell* create(int mode);
    bool init(int mode);
    void setData(const AllianceInfoMember* member) override;

private:
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<Node> m_titleFlag;
    CCSafeObject<CCLabelZD> m_powerValue;
};

/// Title of a group of members. Unused in the game: `AllianceInfoMembersCell` also shows the titles.
class AllianceTitleRankCell : public Node, public LayoutOwner {
public:
    static AllianceTitleRankCell* create(const AllianceInfoMember& title);
    bool init(const AllianceInfoMember& title);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<Node> m_arrow;
    CCSafeObject<CCLabelZD> m_rankTxt, m_titleTxt;
};

/// Row of the list of members: the title of a group, or up to two members.
class AllianceInfoMembersCell : public TableViewCell, public LayoutOwner {
public:
    /// `bind` shows buttons for mail, rights and leaving instead of members if `left` has this rank. Unused in the game.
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

    // Nodes from the layout
    CCSafeObject<Node> m_infoNode, m_rankNode, m_bg, m_arrow, m_rankIcon, m_btnNode;
    CCSafeObject<Button> m_btn1, m_btn2, m_btn4;
    CCSafeObject<Label> m_titleTxt;
    CCSafeObject<CCLabelZD> m_numTxt;
};

}
