/*
 * Leads the player from the start of the app to the city or the world map. After the opening,
 * which is played once, the scene gets an account, stores it, passes the checks of the channel,
 * connects, and waits for the player's state. Most steps start the next one through a
 * notification, which the scene observes between onEnter and onExit, or through a timer that polls
 * a condition. Meanwhile m_loadingCount falls from 80 to 1 and drives the progress bar:
 * doLoadingAni moves it up to the wait for the state, and loadMainScene moves the rest.
 */
#include "Classes/scene/LoadingScene.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/app/shell/HelpshiftLumo.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/UDPLogger.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/developer/ConnectionPanel.h"
#include "Classes/view/popup/account/start/KoreaPermitPopUPView.h"
#include "Classes/view/popup/account/start/OpeningView.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Json.h"

namespace game {

namespace {
// Lets the static functions reach the open scene without owning it. They must check it, because an
// answer may arrive after the scene has closed.
Weak<LoadingScene> s_shown;
const SceneEntry s_entry(SCENE_ID_LOADING, [](int) { return LoadingScene::create(); });

// Values of m_loadingCount, which counts down, so a smaller number means a fuller bar.
constexpr int full = 1, waitsForState = 10, waitsForGate = 75, slowsDown = 65, logoGoes = 18;
// Values of updateType. With any other value, doStepLoading goes straight on to the city.
constexpr int offered = 1, forced = 2;

void logStep(const std::string& step) { GameController::getInstance()->setLoadingLog("LoadingScene", step); }
}

LoadingScene* LoadingScene::create() { return initialised(new LoadingScene); }

bool LoadingScene::init() {
    ParticleController::initParticle();
    if (!Layer::init()) return false;
    // Read first, because the layout, the log-in buttons and the checks before the log-in depend
    // on the channel.
    data()->publishChannel = CCDevice::getPublishChannelId();
    // The shell reports only the publishing channel. Use its name as `analyticID` too: without that id, the game does not offer the gold
    // store to a player who lacks gold.
    data()->analyticID = data()->publishChannel;
    CCLabelZD::initFont();
    logStep("init");
    if (defaults()->getBoolForKey("played_open_view")) {
        initLoading();
        return true;
    }
    m_openingView = OpeningView::create();
    if (!m_openingView) {
        initLoading();
        return true;
    }
    m_openingView->setPosition(0, windowSize().height / 2 - OpeningView::middle);
    addChild(m_openingView);
    // Stored when the opening starts, not when it ends, so a player who quits halfway does not see
    // it again.
    defaults()->setBoolForKey("played_open_view", true);
    defaults()->flush();
    return true;
}

void LoadingScene::onEnter() {
    Layer::onEnter();
    s_shown = this;
    // The names must match those that are posted. They are plain strings, so the compiler does not
    // notice a mismatch, and the log-in would just stop at that step.
    news()->addObserver(this, &LoadingScene::doLogin, "GameStart");
    news()->addObserver(this, &LoadingScene::doStepLoading, "InitFinish");
    news()->addObserver(this, &LoadingScene::dealThirdPartyLoginBack, "msgThirdPartyLoginBack");
    news()->addObserver(this, &LoadingScene::initLoadingListen, "opening_play_end");
    news()->addObserver(this, &LoadingScene::doResourceUpdate, "LoginSucess");
    news()->addObserver(this, &LoadingScene::doLoginInitError, "LoginInitError");
    news()->addObserver(this, &LoadingScene::onRelogin, "msg_onRelogin");
    news()->addObserver(this, &LoadingScene::onGameTick, "msg_show_loadings_fqa");
    if (data()->publishChannel != "360") return;
    // Empties the id before the platform's log-in starts, so that waitingForLogin holds back the
    // connection until a new one is there. In the opposite order, a quick answer could be erased.
    data()->platformUid.clear();
    CCDevice::doPlatformLogin();
}

void LoadingScene::onExit() {
    // The next loading scene may have entered before this one exits. Then s_shown already points
    // to the new scene and must stay.
    if (s_shown == this) s_shown = nullptr;
    news()->removeAllObservers(this);
    Layer::onExit();
}

void LoadingScene::initLoadingListen(Object*) {
    // Without an opening, init has already called initLoading. The check also keeps a repeated
    // notification from building the picture twice.
    if (!m_openingView) return;
    m_openingView->removeFromParent();
    m_openingView = nullptr;
    initLoading();
}

// Log-in to the player's account

void LoadingScene::requestLogingData() {
    const std::string& channel = data()->publishChannel;
    // Set here and not in askForAccount, so that automatic repetitions share one time limit, while
    // a retry by the player starts a new one.
    m_loginStart = clock::now();
    // These two channels wait for a tap on a button. On the others, the account is requested at
    // once.
    if (channel == "1043" || channel == "1006")
        addPlatformButtons(channel == "1043");
    else
        askForAccount();
}

void LoadingScene::askForAccount(float) {
    BindManager::getInstance()->CallWebForUid(defaults()->getStringForKey(quickLogin::openId), CCDevice::getDeviceUid(),
                                              channels::googlePlay, "ANDROID");
}

void LoadingScene::onQQLoginBtnClick(Object*, ControlEvent) { FBUtilies::doYingYongBaoLogin(0); }

void LoadingScene::onWeiXinLoginBtnClick(Object*, ControlEvent) { FBUtilies::doYingYongBaoLogin(1); }

// The panel stays hidden here, yet its initial entries are taken as the connection. They hold
// until the player confirms others or dealThirdPartyLoginBack replaces them.
void LoadingScene::addDebugInput() {
    m_connectionPanel = ConnectionPanel::create([this] { onLoginBtnClick(); });
    m_connectionPanel->setVisible(false);
    addChild(m_connectionPanel);
    takeTypedConnection();
}

void LoadingScene::takeTypedConnection() {
    const ConnectionPanel::Connection typed = m_connectionPanel->typed();
    m_gameUid = typed.uid;
    m_serverIp = typed.host;
    m_serverPort = typed.port;
    m_udpIp = typed.logHost;
    m_udpPort = typed.logPort;
}

// Goes on with the typed connection directly, without asking the account service.
void LoadingScene::onLoginBtnClick() {
    takeTypedConnection();
    dealLoginWithInfo();
}

void LoadingScene::dealThirdPartyLoginBack(Object*) {
    // The shell may report its own log-in while the opening plays. The scene logs in after the opening.
    if (m_openingView) return;
    for (Button* button : {m_qqBtn.get(), m_weixinBtn.get()})
        if (button) button->setVisible(false);
    m_udpIp = m_udpPort = "0";
    m_gameUid = defaults()->getStringForKey(quickLogin::userId);
    m_serverIp = defaults()->getStringForKey(quickLogin::serverId);
    m_serverPort = defaults()->getStringForKey(quickLogin::serverPort);
    // Read after the stored values, so that a choice of server takes precedence over them.
    if (ServerChoice choice; choice.take()) {
        m_gameUid = choice.uid;
        m_serverIp = choice.host;
        m_serverPort = choice.port;
    }
    dealLoginWithInfo();
}

void LoadingScene::loginFailed(const std::string& reason) {
    if (!s_shown) return;
    s_shown->m_connectHintLabel->setVisible(true);
    Callback* retry = Callback::create(s_shown.get(), &LoadingScene::retryLogin);
    YesNoDialog::showVariableTitle(reason, retry, lang(texts::tryAgain), true);
    DoubleTapGuard::protectDialog();
}

// Example: if the log-in began at second 100, a failure at 107 leads to another attempt at 108,
// and a failure at 108 or later opens the dialog.
void LoadingScene::accountServiceUnreachable() {
    constexpr float pause = 1, longestUnasked = 8;
    if (s_shown && clock::now() < s_shown->m_loginStart + longestUnasked)
        s_shown->scheduleOnce(&LoadingScene::askForAccount, pause);
    else
        loginFailed(lang(texts::serverCannotBeReached));
}

void LoadingScene::retryLogin() {
    m_connectHintLabel->setVisible(false);
    requestLogingData();
}

// All ways to an account end here. The id must be stored before showLoading, because doSelectLogin
// reads "game_uid" from the settings and would request an account again if it found none.
void LoadingScene::dealLoginWithInfo() {
    defaults()->setStringForKey("account_ip", m_serverIp);
    defaults()->setStringForKey("game_uid", m_gameUid);
    defaults()->setStringForKey("account_port", m_serverPort);
    defaults()->setStringForKey("user_udp_ip", m_udpIp);
    defaults()->setStringForKey("user_udp_port", m_udpPort);
    NetManager::getInstance()->setAccount(m_gameUid);
    UDPLogger::shared()->setUDPIPANDPORT(m_udpIp, m_udpPort);
    data()->gameUid = m_gameUid;
    setUIDLabel();
    showLoading();
}

void LoadingScene::showLoading() {
    schedule(&LoadingScene::doLoadingAni, 0.08f);
    doSelectLogin(0);
}

// Checks before the log-in to the game server: some channels require an account of their own, or that the player accepts the terms of
// service.

void LoadingScene::doSelectLogin(float) {
    // While a check is open, this function repeats itself every half second.
    // m_selectLoginScheduled keeps calls from other places, such as onRelogin, from starting the
    // timer again.
    logStep("selectLogin");
    const bool asksForTerms = showServiceTerms();
    if (waitingForLogin() || asksForTerms) {
        // Open the terms again if the player has closed them with the back key.
        if (asksForTerms && !popups()->getCurrentPopupView()) openServiceTerms();
        if (m_selectLoginScheduled) return;
        m_selectLoginScheduled = true;
        schedule(&LoadingScene::doSelectLogin, 0.5f);
        return;
    }
    // Stop polling before going on; otherwise the next tick would post "GameStart" a second time
    // and start another connection.
    if (m_selectLoginScheduled) unschedule(&LoadingScene::doSelectLogin);
    m_selectLoginScheduled = false;
    // One of the two stored ids is enough to connect. Without both, the account comes first, and
    // dealLoginWithInfo leads back here.
    if (defaults()->getStringForKey("game_uid").empty() && defaults()->getStringForKey("account_uuid").empty())
        requestLogingData();
    else
        post("GameStart");
}

bool LoadingScene::waitingForLogin() const { return data()->publishChannel == "360" && data()->platformUid.empty(); }

// Holds until something is stored under "service_terms_check", so a player who has accepted is not
// asked at the next start.
bool LoadingScene::showServiceTerms() const {
    const std::string& channel = data()->publishChannel;
    return (channel == "nstore" || channel == "tstore") && defaults()->getStringForKey("service_terms_check").empty();
}

void LoadingScene::openServiceTerms() {
    popups()->addPopupView(KoreaPermitPopUPView::create("", "", AppLibHelper::getServiceTerms(1), "", AppLibHelper::getServiceTerms(2)));
}

// Handlers of the server's answers to the log-in command

void LoadingScene::doResourceUpdate(Object*) {
    logStep("doResourceUpdate");
    // The server has answered, so its status need not be requested any more. If the player's state
    // does not follow within five seconds, doLoginInit asks for it, and asks again every five
    // seconds.
    unschedule(&LoadingScene::timeOutOfLogin);
    schedule(&LoadingScene::doLoginInit, 5);
}

void LoadingScene::doLoginInit(float) {
    logStep("doLoginInit");
    if (data()->isInitFinish || data()->isReInit) return unschedule(&LoadingScene::doLoginInit);
    logStep("doLoginInit-false");
    (new InitCommand)->sendAndRelease();
}

void LoadingScene::doLoginInitError(Object*) {
    // Stops the repetition, because the server has already reported that the state could not be
    // loaded.
    unschedule(&LoadingScene::doLoginInit);
    YesNoDialog::showYesDialog(lang(texts::cityCouldNotLoad));
    DoubleTapGuard::protectDialog();
}

void LoadingScene::onRelogin(Object*) {
    logStep("onRelogin");
    // Goes through the checks again instead of connecting directly; the stored account is then
    // used.
    doSelectLogin(0);
}

void LoadingScene::onGameTick(Object*) {
    // The label does not exist while the opening plays, because initLoading creates it.
    if (m_connectHintLabel) m_connectHintLabel->setVisible(true);
    YesNoDialog::showVariableTitle(lang(texts::askToGetHelp), Callback::create(this, &LoadingScene::goToHelpShift), lang(texts::getHelp));
    DoubleTapGuard::protectDialog();
}

void LoadingScene::goToHelpShift() {
    data()->isInOuterActivity = true;
    HelpshiftLumo::showConversation();
}

// Connection to the game server

void LoadingScene::doLogin(Object*) {
    logStep("doLogin");
    sendLoginCmd();
}

void LoadingScene::sendLoginCmd() {
    // This is not a limit for the connection: if no answer has come after half a second, the game
    // asks the web server for a status while the connection attempt goes on.
    schedule(&LoadingScene::timeOutOfLogin, 0.5f);
    schedule(&LoadingScene::limitSilence, 1);
    data()->isLoginStarted = true;
    NetManager::getInstance()->StartConnect(m_serverIp, m_serverPort);
}

// Adds up the seconds in which the link is connected but has received no byte. A first byte or a
// lost connection sets the sum back to 0. With one call per second, the twentieth silent one in a
// row drops the connection.
void LoadingScene::limitSilence(float seconds) {
    constexpr float longestSilence = 20;
    NetManager* link = NetManager::getInstance();
    const bool isSilent = link->isConnected() && !link->getSocket().getProgress().receivedBytes;
    m_silence = isSilent ? m_silence + seconds : 0;
    if (m_silence >= longestSilence) link->dropConnection();
}

void LoadingScene::timeOutOfLogin(float) {
    logStep("onLoginTimeout");
    // Makes the timer run once for each log-in; without it, a request would go out every half
    // second.
    unschedule(&LoadingScene::timeOutOfLogin);
    Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setRequestType(HttpRequest::Type::Post);
    request->setUrl(Settings::get("web") + "/status");
    request->setTag("get_server_status");
    request->setResponseCallback(this, &LoadingScene::getServerStatus);
    HttpClient::getInstance()->setTimeoutForConnect(10);
    HttpClient::getInstance()->send(request);
}

void LoadingScene::getServerStatus(HttpClient*, HttpResponse* response) {
    logStep("onGetServerStatus");
    // A failed request is not shown to the player, because the log-in itself may still succeed.
    if (!response->isSucceed()) return;
    const Json answer = Json::parse(response->getResponseData(), "the server's status");
    // Code 0 means that there is nothing to announce. With any other code, the server's message
    // appears, and confirming it quits the game.
    if (answer.getInt("code") == 0) return;
    YesNoDialog::showVariableTitle(answer.getString("message"), Callback::create(GameController::getInstance(), &GameController::quitGame),
                                   lang(texts::ok), true, static_cast<int>(answer.getInt("timelist")));
    DoubleTapGuard::protectDialog();
}

// Animation of the progress bar

void LoadingScene::doLoadingAni(float) {
    if (m_loadingCount == 80) SoundController::sharedSound()->playBGMusic("sfx_logo_loading");
    // Returns without stopping the timer, so the bar rests at 5/80 and moves on by itself once the
    // checks are passed.
    if (m_loadingCount == waitsForGate && (showServiceTerms() || waitingForLogin())) return;
    // The last step drawn here is that of count 11, so the bar rests at 70/80, or 87.5 %, until
    // the player's state arrives.
    if (m_loadingCount <= waitsForState) {
        unschedule(&LoadingScene::doLoadingAni);
        return;
    }
    showProgress();
    // Counts 80 to 65 take 16 ticks of 0.08 s, about 1.3 s. The 54 ticks from 64 to 11 take 0.2 s
    // each, about 11 s.
    if (m_loadingCount == slowsDown) schedule(&LoadingScene::doLoadingAni, 0.2f);
    if (--m_loadingCount == logoGoes && m_platformLogo) m_platformLogo->removeFromParent();
}

// Steps after the player's state has arrived: the offer of an update, then the change to the city

void LoadingScene::doStepLoading(Object*) {
    // Also called again after the player has answered an update dialog, so everything here must
    // bear repetition.
    logStep("stepLoading:serverTime:" + CCCommonUtils::timeStampToDate(data()->getWorldTime()) + " ");
    data()->language = CCDevice::getLanguage();
    data()->platform = "android";
    CCLoadSprite::prepareScene(SCENE_ID_CITY);
    Callback* update = Callback::create(this, &LoadingScene::doForceUpdate);
    if (data()->updateType == offered) {
        Callback* later = Callback::create(this, &LoadingScene::doOfferUpdate);
        YesNoDialog* dialog = YesNoDialog::show(lang(texts::newVersionIsReady), update, 0, false, later);
        // Closing the dialog counts as "later"; without this, the loading would stop with no
        // dialog and no next step.
        dialog->setCloseCallback(later);
        dialog->showCancelButton();
        dialog->setNoButtonTitle(lang(texts::updateLater));
        DoubleTapGuard::protectDialog();
    } else if (data()->updateType == forced) {
        YesNoDialog::showVariableTitle(lang(texts::newVersionIsReady), update, lang(texts::ok), true);
        DoubleTapGuard::protectDialog();
    } else {
        loadMainScene(0);
    }
}

void LoadingScene::doForceUpdate() {
    const std::string& address = data()->updateDownloadUrl;
    if (address.empty() || address == "null")
        GameController::getInstance()->quitGame();
    else {
        // updateType keeps its value, so doStepLoading opens the same dialog again. A player who
        // returns without a forced update is therefore asked once more.
        GameController::getInstance()->updateVersion();
        // Continue the log-in, because the player may come back without the update, or the device may have no store.
        doStepLoading(nullptr);
    }
}

void LoadingScene::doOfferUpdate() {
    // Clears the offer, so that doStepLoading takes the branch to the city instead of asking
    // again.
    data()->updateType = 0;
    doStepLoading(nullptr);
}

void LoadingScene::loadMainScene(float) {
    // Only one of the two functions may move the count, so the slow animation ends here.
    unschedule(&LoadingScene::doLoadingAni);
    if (m_loadingCount > full) {
        showProgress();
        --m_loadingCount;
    }
    // Both conditions are needed: a full bar and a loaded state. From count 10, nine calls fill
    // the bar, and the ninth goes on at once if the state is there.
    if (m_loadingCount > full || !data()->isInitFinish) {
        schedule(&LoadingScene::loadMainScene, 0.01f);
        return;
    }
    logStep("gotoMainScene");
    unschedule(&LoadingScene::loadMainScene);
    // The last step was drawn at count 2, which is 79/80, so the full width has to be set here.
    m_progressClip->setContentSize(m_barSize);
    m_glowClip->setContentSize(m_barSize);
    scenes()->addGUI();
    // A snapshot of the screen marks a change of kingdom. Its presence must be noted before the
    // next line clears it, because it decides which scene opens.
    const bool changedKingdom = scenes()->m_screenSnapshot;
    scenes()->m_screenSnapshot = nullptr;
    scenes()->gotoSceneById(changedKingdom ? SCENE_ID_WORLD : SCENE_ID_CITY);
    if (changedKingdom) hud()->createCropSceneUI();
    CCCommonUtils::recordStep("5");
}

}
