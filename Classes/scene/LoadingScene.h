#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace engine {
class HttpClient;
class HttpResponse;
}

namespace game {

class CCLabelZD;
class ConnectionPanel;
class OpeningView;

/// Scene that gets an account, connects to the server, loads the player's state, and opens the city or the world map.
class LoadingScene : public Layer {
public:
    static LoadingScene* create();
    /// Tells the player why the log-in to the account failed, and offers to try again. Does nothing if the scene is not open.
    static void loginFailed(const std::string& reason);
    /// Called if the account service cannot be reached. Tries again for some seconds, because a phone that has just been switched on again
    /// may not be connected yet. Then does the same as `loginFailed`.
    static void accountServiceUnreachable();
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    // Images and texts of the scene
    void initLoading();
    void addBackground();
    void addBar();
    void addTexts();
    void addPlatformButtons(bool both);
    Button* addPlatformButton(const char* frame, const char* title, float shareOfWidth,
                              void (LoadingScene::*action)(Object*, ControlEvent));
    void setLoadingTips();
    void setUIDLabel();
    void showProgress();

    // Steps from the choice of an account to the opening of the city, in their order
    void initLoadingListen(Object* object);
    void requestLogingData();
    void askForAccount(float = 0);
    void onQQLoginBtnClick(Object* sender, ControlEvent event);
    void onWeiXinLoginBtnClick(Object* sender, ControlEvent event);
    void addDebugInput();
    void takeTypedConnection();
    void onLoginBtnClick();
    void dealThirdPartyLoginBack(Object* object);
    void retryLogin();
    void dealLoginWithInfo();
    void showLoading();
    void doSelectLogin(float seconds);
    bool waitingForLogin() const;
    bool showServiceTerms() const;
    void openServiceTerms();
    void doResourceUpdate(Object* object);
    void doLoginInit(float seconds);
    void doLoginInitError(Object* object);
    void onRelogin(Object* object);
    void onGameTick(Object* object);
    void goToHelpShift();
    void doLogin(Object* object);
    void sendLoginCmd();
    void limitSilence(float seconds);
    void timeOutOfLogin(float seconds);
    void getServerStatus(HttpClient* client, HttpResponse* response);
    void doLoadingAni(float seconds);
    void doStepLoading(Object* object);
    void doForceUpdate();
    void doOfferUpdate();
    void loadMainScene(float seconds);

    /// The number of steps that the progress bar still has to move, of 80.
    int m_loadingCount = 80;
    /// The time of the device's clock at which the log-in to the account began. Automatic repetitions do not change it.
    double m_loginStart = 0;
    /// Seconds for which the server has sent nothing at all since the connection was established.
    float m_silence = 0;
    bool m_selectLoginScheduled = false;
    std::string m_serverIp, m_serverPort, m_gameUid, m_udpIp, m_udpPort;
    Size m_barSize;
    CCSafeObject<OpeningView> m_openingView;
    CCSafeObject<ConnectionPanel> m_connectionPanel;
    CCSafeObject<Button> m_qqBtn, m_weixinBtn;
    CCSafeObject<Sprite> m_progressSprite, m_platformLogo;
    CCSafeObject<CCLabelZD> m_tipsLabel, m_connectHintLabel, m_uidLabel;
    CCSafeObject<ClipNode> m_glowClip, m_progressClip;
    CCSafeObject<Node> m_particleNode;
};

}
