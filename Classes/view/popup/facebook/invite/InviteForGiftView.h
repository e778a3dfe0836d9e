#pragma once

#include <set>
#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Invitation codes: on one tab the player names who invited him, on the other he finds his own code and the rewards.
class InviteForGiftView : public LayoutPopup {
public:
    static InviteForGiftView* create();
    bool init() override;
    void onEnter() override;

private:
    enum Tab { GiftTab, InviteTab };
    using Requests = std::vector<CCSafeObject<Dictionary>>;

    void showTexts();
    void showTab(int tab);
    void showInviter();
    /// The way to the social network, for those who are not there yet, or have an invitation there.
    void offerFacebook();
    void takeInviter(const Dictionary* inviter);
    void takeInfo(Object* result);
    void onTabClick(Object* sender, ControlEvent);
    void onCopyClick(Object*, ControlEvent);
    void onMailBtnClick(Object*, ControlEvent);
    void onJumpBtnClick(Object*, ControlEvent);
    void onRwdInfoClick(Object*, ControlEvent);

    // By the inviter's code
    void onEnterClick(Object*, ControlEvent);
    void sendCode();
    void clearCode();
    void refuseCode();

    // By a friend's request on the social network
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
    std::set<std::string> m_senders;  // whose requests have been looked at
    std::string m_inviterUid, m_inviterName, m_storedFacebookId;
    bool m_hasInviter = false, m_isInvited = false, m_isFirstInfo = true, m_facebookClicked = false;
};

}
