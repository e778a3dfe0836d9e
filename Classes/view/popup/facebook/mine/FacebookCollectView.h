#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Page that gives gold for connecting the account to the social network. Unused in the game.
class FacebookCollectView : public LayoutPopup {
public:
    static FacebookCollectView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void onFacebookClick(Object*, ControlEvent);
    void onLogIn(Object*);
    void afterLogIn(float);
    void onCollectClick(Object*, ControlEvent);
    void afterCollecting(Object* result);
    void goToMine();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_descTxt, m_rewardTxt, m_buttonTxt;
    CCSafeObject<Node> m_goldNode, m_facebookNode;
    CCSafeObject<Button> m_loginBtn, m_collectBtn;
};

}
