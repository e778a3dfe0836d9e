#pragma once

#include <array>
#include <vector>

#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The action of a button in a member's dialog.
enum class AllianceButtonState {
    Mail,
    Trade,
    Reinforce,
    Transfer,
    Promote,
    Demote,
    Kick,
    Accept,
    Refuse,
    ReplaceLeader,
    HandOverThrone,
    Invite,
    InviteToMove,
    SendGift
};

/// Dialog with the actions for one member or applicant.
class AllianceManagerFunView : public LayoutPopup {
public:
    /// Copies the member, because the list that contains it may be rebuilt at any time.
    static AllianceManagerFunView* create(const AllianceInfoMember* member, Point point, bool invite);
    bool init(const AllianceInfoMember* member, bool invite);
    void onEnter() override;
    void onExit() override;
    std::function<void()> getReopening() const override;
    /// Switches to a second set of buttons, which the game does not use.
    void layOutByRights();

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showPortrait();
    void refreshPage(Object* = nullptr);
    void onMembersListed(Object* answer);
    void showPower();
    void placeFellowActions();
    void place(int slot, AllianceButtonState action, bool isGrey = false);
    void run(AllianceButtonState action);
    void onTapOutside();
    void close(float) { closeSelf(); }

    void askToChangeRank(int rank);
    void onRankChanged(int oldRank, int newRank);
    void showNewRank(int rank);
    void kick();
    void transfer();
    void answerApplication(bool accepts);
    void askToReplaceLeader();
    void replaceLeader();
    void onLeaderReplaced();
    void inviteToMove();

    // Functions for the buttons that `layOutByRights` chooses, in AllianceManagerFunViewRights.cpp
    void placeByRights();
    std::vector<AllianceButtonState> rankActions() const;
    void askToHandOverThrone();
    void invite();
    void sendGift();

    void onMailClick(Object* sender, ControlEvent event);
    void onCheckClick(Object* sender, ControlEvent event);
    void onSoldierClick(Object* sender, ControlEvent event);
    void onTradeClick(Object* sender, ControlEvent event);

    static constexpr int slotCount = 10;
    AllianceInfoMember m_member;
    std::array<AllianceButtonState, slotCount + 1> m_actions{};  // action of each button, indexed by the button's number, from 1
    bool m_isClosing = false, m_isByRights = false, m_invites = false;

    // Nodes from the layout
    CCSafeObject<Node> m_icon, m_clickNode, m_rankNameNode;
    CCSafeObject<Sprite> m_rankUp, m_rankDown, m_powerIconSpr;
    CCSafeObject<CCLabelZD> m_nameTxt, m_powerValueLabel;
    CCSafeObject<Button> m_mailBtn, m_checkBtn, m_soldierBtn, m_tradeBtn;
    std::vector<CCSafeObject<Node>> m_node, m_btnNode;
    std::vector<CCSafeObject<CCLabelZD>> m_nameText;
};

}
