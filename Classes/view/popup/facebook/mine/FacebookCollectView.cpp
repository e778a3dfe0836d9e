/*
 * Leads the player from connecting to Facebook, past a reward in gold, to the gold mine. Two
 * values decide what the page shows: the bound id and `goldReward`, where anything but 0 means
 * that the gold has been paid. A log-in is reported by a notification, after which `afterLogIn`
 * binds the account and either offers the gold or moves on. Collecting stores the new values and
 * then opens the mine.
 */
#include "Classes/view/popup/facebook/mine/FacebookCollectView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/facebook/MineCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/facebook/mine/FacebookMineView.h"

namespace game {

FacebookCollectView* FacebookCollectView::create() { return initialised(new FacebookCollectView); }

bool FacebookCollectView::init() {
    if (!initWithLayout("FacebookCollectView")) return false;
    const bool isBound = !socialNetwork::boundId().empty(), isPaid = SocialController::getInstance()->goldReward != 0;
    // The log-in part and the collect button exclude each other. The reward is hidden only for
    // players who are bound and already paid.
    m_facebookNode->setVisible(!isBound);
    m_collectBtn->setVisible(isBound);
    m_goldNode->setVisible(!isBound || !isPaid);
    CCCommonUtils::setButtonTitle(m_loginBtn, lang(texts::facebookButton));
    CCCommonUtils::setButtonTitle(m_collectBtn, lang(texts::getMinedGold));
    // The text has three cases: not yet bound, bound and paid, and bound with the gold still to
    // collect.
    m_descTxt->setString(lang(!isBound ? texts::connectToDigGold : isPaid ? texts::friendsWaitInMine : texts::goldForConnecting));
    m_buttonTxt->setString(isBound && !isPaid ? "" : lang(texts::neverPostWithoutAsking));
    m_rewardTxt->setString(std::to_string(data()->goldmineParams[goldmineParams::GoldForBinding]));
    return true;
}

void FacebookCollectView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::connectToFacebook));
    news()->addObserver(this, &FacebookCollectView::onLogIn, "MFBLoginSucess");
}

void FacebookCollectView::onExit() {
    data()->isInOuterActivity = false;
    LayoutPopup::onExit();
    // Keep observing the log-in, which may end while the page is covered.
    news()->addObserver(this, &FacebookCollectView::onLogIn, "MFBLoginSucess");
}

void FacebookCollectView::onFacebookClick(Object*, ControlEvent) {
    if (socialNetwork::boundId().empty()) socialNetwork::logInAnew();
}

// The work waits 0.2 seconds, so the binding does not run inside the notification itself.
void FacebookCollectView::onLogIn(Object*) { scheduleOnce(&FacebookCollectView::afterLogIn, 0.2f); }

void FacebookCollectView::afterLogIn(float) {
    // Without an id from the log-in there is nothing to bind, and the page stays as it is.
    if (socialNetwork::latestId().empty()) return;
    socialNetwork::bindLastLogIn();
    // The bound id is read after the attempt to bind. If it is still empty, or if the gold was
    // paid before, there is nothing to collect here and the mine opens at once.
    if (SocialController::getInstance()->goldReward != 0 || socialNetwork::boundId().empty()) return goToMine();
    m_facebookNode->setVisible(false);
    m_collectBtn->setVisible(true);
    m_descTxt->setString(lang(texts::connectToDigGold));
    m_buttonTxt->setString("");
}

void FacebookCollectView::onCollectClick(Object*, ControlEvent) {
    (new FBGetGlodMineCommand)->sendAndRelease(Outcome(this).disabling(m_collectBtn).granted(&FacebookCollectView::afterCollecting));
}

void FacebookCollectView::afterCollecting(Object* result) {
    const Dictionary* answer = answerOf(result);
    // Store both values before the notification goes out, so that its listeners read the new
    // amount of gold. The stored `goldReward` also decides how this page looks the next time it is
    // created.
    take(answer, "gold", data()->playerInfo.gold);
    take(answer, "goldReward", SocialController::getInstance()->goldReward);
    post("city_resources_update");
    // The answer may arrive while another page lies on top. The gold counts all the same, but the
    // player is not pulled away to the mine.
    if (popups()->isOnTop(this)) goToMine();
}

void FacebookCollectView::goToMine() {
    // Close this page first, so that it does not remain underneath the mine.
    closeSelf();
    popups()->openPage(FacebookMineView::create());
}

void FacebookCollectView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_descTxt, m_goldNode, m_rewardTxt, m_facebookNode, m_loginBtn, m_collectBtn, m_buttonTxt);
    layout.selector("onFacebookClick", this, &FacebookCollectView::onFacebookClick);
    layout.selector("onCollectClick", this, &FacebookCollectView::onCollectClick);
}

}
