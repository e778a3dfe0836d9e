#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Page for invitation codes. On one tab, the player enters the inviter's code; the other shows the player's own code.
class InviteForGiftView : public LayoutPopup {
public:
    static InviteForGiftView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;

private:
    enum Tab { GiftTab, InviteTab };
    using Requests = std::vector<CCSafeObject<Dictionary>>;

    void showTexts();
    void showTab(int tab);
    void showInviter();
    /// Shows or hides the button that looks for invitations on the social network. Players with an inviter do not need it. Players who are
    /// already connected to the network see it only if there is an invitation.
    void offerFacebook();
    void takeInviter(const Dictionary* inviter);
    void takeInfo(Object* result);
    void onTabClick(Object* sender, ControlEvent);
    void onCopyClick(Object*, ControlEvent);
    void onMailBtnClick(Object*, ControlEvent);
    void onJumpBtnClick(Object*, ControlEvent);
    void onRwdInfoClick(Object*, ControlEvent);

    // Accepting an inviter by code
    void onEnterClick(Object*, ControlEvent);
    void sendCode();
    void clearCode();
    void refuseCode();

    // Accepting an inviter by a friend's request on the social network
    void onAccepted(Object* object);
    bool isOnTop() const;
    void onFacebookClick(Object*, ControlEvent);
    void onLogIn(Object*);
    void onBound(Object*);
    void checkRequests(Object* list);
    void offerKnown(const Requests& requests, const Dictionary* answer);
    void offer(Array* requests);
    void bindLayout(LayoutBinder& layout) override;

    std::vector<CCSafeObject<Button>> m_tabs;
    CCSafeObject<NineSlice> m_buildBG;
    CCSafeObject<Node> m_giftTab, m_infoGiftNode1, m_infoGiftNode2, m_fbNode, m_scrollNode1, m_infoInviteNode, m_scrollNode2;
    CCSafeObject<CCLabelZD> m_infoLabel1, m_infoLabel2, m_infoLabel3, m_infoLabel4, m_infoLabel5, m_fbLabel, m_infoLabel6, m_codeLabel,
        m_infoLabel7;
    CCSafeObject<EditBox> m_editBox;
    CCSafeObject<Button> m_enterBtn, m_mailBtn, m_facebookBtn, m_copyBtn, m_jumpBtn, m_rwdInfoBtn;
    std::set<std::string> m_senders;  // friends whose requests have already been checked
    std::string m_inviterUid, m_inviterName, m_storedFacebookId;
    bool m_hasInviter = false, m_isInvited = false, m_isFirstInfo = true, m_facebookClicked = false;
};

}
