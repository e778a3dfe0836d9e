#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Asks through which network the player wants to invite, and fetches his friends.
class InvitationMethodView : public LayoutPopup {
public:
    static InvitationMethodView* create();
    bool init() override;
    void onExit() override;

private:
    void onGoFacebookClick(Object*, ControlEvent);
    void onGoTwitterClick(Object*, ControlEvent);
    void onLogIn(Object*);
    void onBound(Object*);
    void takePlaying(Object* object);
    void takeInvitable(Object* object);
    void checkLists(float seconds);
    void stopWaiting();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_touchNode;
    CCSafeObject<CCLabelZD> m_infoLabel1, m_infoLabel2;
    CCSafeObject<Button> m_goFacebookBtn, m_goTwitterBtn;
    CCSafeObject<Array> m_installedFriends, m_invitableFriends;  // null until they have come
    Outcome m_wait;                                              // for the lists, over the button
    std::string m_storedFacebookId;
    float m_patience = 0;  // seconds
};

}
