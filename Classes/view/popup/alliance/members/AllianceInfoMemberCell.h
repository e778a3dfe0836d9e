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
    /// Keeps a copy; null shows nothing.
    void setData(const AllianceInfoMember* member);
    void inviteTeleport();

    /// "2h ago".
    static std::string lastSeenText(int offLineTime);
    /// Only fellow members learn who is online.
    static void showPresence(const AllianceInfoMember& member, CCLabelZD* online, CCLabelZD* offline);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTap();

    int m_mode = 0;
    AllianceInfoMember m_member;

    // From the layout
    CCSafeObject<Node> m_headIcon, m_clickNode1;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerTxt, m_onlineLabel, m_offlineLabel;
};

/// A row of the member list: the title of a group, or up to two members.
class AllianceInfoMembersCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceInfoMembersCell* create(int mode);
    bool init(int mode);
    void bind(const AllianceInfoMember* left, const AllianceInfoMember* right, bool);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTitle(const AllianceInfoMember& title);
    void showMember(int place, const AllianceInfoMember* member);
    void onTitleTap();

    int m_mode = 0, m_rank = 0;
    std::array<CCSafeObject<AllianceInfoMemberCell>, 2> m_tiles;

    // From the layout
    CCSafeObject<Node> m_infoNode, m_rankNode, m_bg, m_arrow, m_rankIcon;
    CCSafeObject<Label> m_titleTxt;
    CCSafeObject<CCLabelZD> m_numTxt;
};

}
