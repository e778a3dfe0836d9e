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

/// The way into the game: gets an account, connects to its server, waits for the player's state behind a progress bar,
/// and goes on to the city.
class LoadingScene : public Layer {
public:
    static LoadingScene* create();
    /// While the scene shows: tells the player why he got no account, and offers another try.
    static void loginFailed(const std::string& reason);
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    // What is seen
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

    // The road, in its order
    void initLoadingListen(Object* object);
    void requestLogingData();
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

    /// Counts down from 80; the bar shows what has gone.
    int m_loadingCount = 80;
    /// Seconds for which the connected server has sent nothing.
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
