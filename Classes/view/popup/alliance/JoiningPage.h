#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AllianceInfo;

/// Base class of pages about one alliance, with buttons to join, to apply or to withdraw an application, and to open
/// the leader's mail, the members and the message board.
class JoiningPage : public LayoutPopup {
public:
    /// Returns false, and shows a hint, while an attack on the player is on its way.
    static bool mayJoin();
    void askServer() override;
    bool offersMembership() const override { return true; }

protected:
    void bindLayout(LayoutBinder& layout) override;
    void chooseButton();
    bool isOfOwnKingdom() const;
    /// Called when the player has become a member on this page.
    virtual void openOwnAlliance() = 0;

    CCSafeObject<AllianceInfo> m_alliance;

    // Nodes from the layout
    CCSafeObject<Button> m_joinAlliance, m_applyBtn, m_rovkeBtn, m_btnMail, m_btnMember, m_btnComment;

private:
    void joinAlliacne(Object* sender, ControlEvent event);
    void applyAlliacne(Object* sender, ControlEvent event);
    void revokeAlliacne(Object* sender, ControlEvent event);
    void onMailClick(Object* sender, ControlEvent event);
    void onMemberClick(Object* sender, ControlEvent event);
    void onCommentClick(Object* sender, ControlEvent event);

    void onAnswered();
    void onApplicationChanged();
};

}
