/*
 * Gathers the player's friends on Facebook and opens the page for inviting them, or sends the
 * player to Twitter. A press on the Facebook button starts a check every 0.2 seconds and asks for
 * the friends, after a log-in if one is needed. Notifications fill the two lists one by one, while
 * checkLists decides when to go on with what has arrived. stopWaiting ends the wait on success, on
 * time-out, on a failed log-in and on leaving.
 */
#include "Classes/view/popup/facebook/invite/InvitationMethodView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/facebook/FacebookInviteView.h"

namespace game {

namespace {
const ViewEntry<InvitationMethodView> s_entry(
    "InvitationMethodView", [] { return InvitationMethodView::create(); }, true);

// Seconds to wait for the first and the second list of friends. The first wait is longer, because the account may have to be connected
// before.
constexpr float patienceForFirstList = 15, patienceForSecondList = 3;
}

InvitationMethodView* InvitationMethodView::create() { return initialised(new InvitationMethodView); }

bool InvitationMethodView::init() {
    if (!initWithLayout("InvitationMethodView")) return false;
    onTapBeside(m_touchNode);
    m_infoLabel1->setString(lang(texts::inviteFriendsHeading));
    m_infoLabel2->setString(lang(texts::askToChooseNetwork));
    CCCommonUtils::setButtonTitle(m_goFacebookBtn, lang(texts::inviteOnFacebook));
    CCCommonUtils::setButtonTitle(m_goTwitterBtn, lang(texts::inviteOnTwitter));
    return true;
}

void InvitationMethodView::onEnter() {
    LayoutPopup::onEnter();
    news()->addObserver(this, &InvitationMethodView::takePlaying, "MFBFriendsList");
    news()->addObserver(this, &InvitationMethodView::takeInvitable, "MFBInviteFriends");
    news()->addObserver(this, &InvitationMethodView::onLogIn, "MFBLoginSucess");
    news()->addObserver(this, &InvitationMethodView::onBound, "UserBindOK");
}

void InvitationMethodView::onExit() {
    stopWaiting();
    LayoutPopup::onExit();
}

void InvitationMethodView::onGoFacebookClick(Object*, ControlEvent) {
    data()->isInOuterActivity = true;
    // Null means not loaded yet, so lists from an earlier press must go, or checkLists would
    // finish with them at once.
    m_installedFriends = nullptr;
    m_invitableFriends = nullptr;
    m_patience = patienceForFirstList;
    schedule(&InvitationMethodView::checkLists, 0.2f);
    m_wait.release();
    m_wait.blocking(m_goFacebookBtn);
    // Noted before the log-in starts, because onLogIn passes the earlier id to settleLogIn.
    m_storedFacebookId = socialNetwork::boundId();
    if (socialNetwork::isReady())
        FBUtilies::inviteFriends();
    else
        socialNetwork::logInAnew();
}

void InvitationMethodView::onGoTwitterClick(Object*, ControlEvent) {
    closeSelf();
    GameController::getInstance()->goTurntoUrl(socialNetwork::pageAddress("twitter"));
}

// If the player is logged in but settleLogIn returns false, neither branch runs: the wait goes on
// until onBound asks for the friends or the time runs out.
void InvitationMethodView::onLogIn(Object*) {
    if (socialNetwork::settleLogIn(m_storedFacebookId))
        FBUtilies::inviteFriends();
    else if (!FBUtilies::fbIsLogin())
        stopWaiting();
}

void InvitationMethodView::onBound(Object*) { FBUtilies::inviteFriends(); }

// A notification without an array falls back on the list that socialNetwork supplies.
void InvitationMethodView::takePlaying(Object* object) {
    auto* list = dynamic_cast<Array*>(object);
    m_installedFriends = list ? list : socialNetwork::playingFriends();
}

void InvitationMethodView::takeInvitable(Object* object) {
    auto* list = dynamic_cast<Array*>(object);
    m_invitableFriends = list ? list : socialNetwork::invitableFriends();
}

void InvitationMethodView::checkLists(float seconds) {
    m_patience -= seconds;
    const bool hasAny = m_installedFriends || m_invitableFriends, hasBoth = m_installedFriends && m_invitableFriends;
    // Once one list is there, the other gets at most 3 more seconds. If the first arrives with 11
    // seconds left, the rest drops to 3; with 2 left, it stays 2. Later checks don't start the 3
    // seconds again, as min never raises the value.
    if (hasAny) m_patience = std::min(m_patience, patienceForSecondList);
    if (!hasBoth && m_patience > 0) return;
    stopWaiting();
    // Without a list the dialog stays open, and the player can press again.
    if (!hasAny) return;
    Array* friends = Array::create();
    for (const Array* list : std::initializer_list<const Array*>{m_installedFriends, m_invitableFriends})
        for (long i = 0; list && list->dictAt(i); ++i) friends->addObject(list->dictAt(i));
    closeSelf();
    // Set after stopWaiting and closeSelf, because stopWaiting, which onExit calls too, clears it.
    data()->isInOuterActivity = true;
    // Lists that loaded but are empty skip the page, which would have nobody to show.
    if (friends->count())
        popups()->openPage(FacebookInviteView::create(friends, "0"));
    else
        FBUtilies::postFBSelectedFriendList(friends, lang(texts::buildBesideMyCastle), "0");
}

void InvitationMethodView::stopWaiting() {
    unschedule(&InvitationMethodView::checkLists);
    m_wait.release();
    data()->isInOuterActivity = false;
}

void InvitationMethodView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_infoLabel1, m_infoLabel2, m_goFacebookBtn, m_goTwitterBtn);
    layout.selector("onCloseClick", this, &InvitationMethodView::onCloseClick);
    layout.selector("onGoFacebookClick", this, &InvitationMethodView::onGoFacebookClick);
    layout.selector("onGoTwitterClick", this, &InvitationMethodView::onGoTwitterClick);
}

}
