#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog to choose a social network for invitations. For Facebook, it then loads the player's friends; for Twitter, it opens the game's
/// page there.
class InvitationMethodView : public LayoutPopup {
public:
    static InvitationMethodView* create();
    bool init() override;
    void onEnter() override;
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
    CCSafeObject<Array> m_installedFriends, m_invitableFriends;  // friends with and without the game; null until loaded
    Outcome m_wait;                                              // covers the button while the lists are loading
    std::string m_storedFacebookId;
    float m_patience = 0;  // seconds until the dialog stops waiting for the lists
};

}
