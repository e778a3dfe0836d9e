#pragma once

#include <functional>

#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The account page: shows the player's data and the accounts that the game is bound to, binds and unbinds them, starts a new game, and
/// switches to another account.
class SetAccountView : public LayoutPopup {
public:
    static SetAccountView* create();
    /// Whether the page is shown. If not, the result of an account action has to be shown elsewhere.
    static bool isShown();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void showFacts();
    void fillRows();
    void refreshBindStatus();
    void addPortrait();

    void onFacebookBindClick(Object* sender, ControlEvent event);
    void onGameCenterBindClick(Object* sender, ControlEvent event);
    void onStartGameClick(Object* sender, ControlEvent event);
    void onFacebookClick(Object* sender, ControlEvent event);
    void onGoogleClick(Object* sender, ControlEvent event);
    void onAccountTipClick(Object* sender, ControlEvent event);

    /// Asks two questions before it runs `action`.
    void confirmTwice(const std::string& text, std::function<void()> action);
    void bindOrUnbind(int bit, const char* channel);
    void awaitPlatform();
    void startSocial(int action, const char* channel);
    void confirmSwitch(int which);
    void startSwitch(int kind);
    void bindingBack(Object* code);
    void gameCenterBindingBack(Object* code);
    void bindingEnded(Object* code, const char* channel);
    void showBinding(float seconds);
    void unbindingBack(Object* code);
    void switchBack(Object* code);
    void offerSwitch(float seconds);
    void switchGame();
    void newGameBack(Object* code);
    void leaveGame();
    void waitSoon(Object* object);
    void wait(float seconds = 0);
    void endWait(Object* object = nullptr);

    CCSafeObject<Node> m_viewBg, m_userIconBaseNode, m_accountInfo, m_showNode1, m_showNode2, m_showNode3, m_showNode4;
    CCSafeObject<CCLabelZD> m_country, m_name, m_buildingLv, m_userLv, m_countryLabel, m_nameLabel, m_buildingLvLabel, m_userLvLabel;
    CCSafeObject<CCLabelZD> m_accountStatusLabel, m_accountStatus, m_facebookLabel, m_gameCenterLabel, m_startGameLabel,
        m_changeAccountLabel;
    CCSafeObject<Button> m_accountTip, m_facebookBind, m_gameCenterBind, m_startGameBtn, m_facebookBtn, m_googleBtn;

    // The state of the last request to a social network
    Outcome m_platform;
    const char* m_channel = nullptr;
    bool m_isGranted = false;
};

}
