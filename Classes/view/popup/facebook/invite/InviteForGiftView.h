#pragma once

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
    void onExit() override;

private:
    enum Tab { GiftTab, InviteTab };

    void showTexts();
    void showTab(int tab);
    void showInviter();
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
    void takeAcceptance(Object* object);

    // By a friend's request on the social network
    bool isOnTop() const;
    void onFacebookClick(Object*, ControlEvent);
    void onLogIn(Object*);
    void onBound(Object*);
    void checkRequests(Object* list);
    void offerKnown(Object* result);
    void offer(Array* requests);
    void bindLayout(LayoutBinder& layout) override;

    std::vector<CCSafeObject<Button>> m_tabs;
    CCSafeObject<NineSlice> m_buildBG;
    CCSafeObject<Node> m_giftTab, m_infoGiftNode1, m_infoGiftNode2, m_fbNode, m_scrollNode1, m_infoInviteNode, m_scrollNode2;
    CCSafeObject<CCLabelZD> m_infoLabel1, m_infoLabel2, m_infoLabel3, m_infoLabel4, m_infoLabel5, m_fbLabel, m_infoLabel6, m_codeLabel,
        m_infoLabel7;
    CCSafeObject<EditBox> m_editBox;
    CCSafeObject<Button> m_enterBtn, m_mailBtn, m_facebookBtn, m_copyBtn, m_jumpBtn, m_rwdInfoBtn;
    std::vector<CCSafeObject<Dictionary>> m_requestList;
    std::string m_inviterUid, m_inviterName, m_storedFacebookId;
    bool m_hasInviter = false, m_isFirstInfo = true, m_facebookClicked = false;
};

}
