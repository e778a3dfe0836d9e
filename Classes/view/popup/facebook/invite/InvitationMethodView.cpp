#include "Classes/view/popup/facebook/invite/InvitationMethodView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/facebook/FacebookInviteView.h"

namespace game {

namespace {
const EnterView<InvitationMethodView> s_entry(
    "InvitationMethodView", [] { return InvitationMethodView::create(); }, true);

constexpr float patienceForSecondList = 3;
}

InvitationMethodView* InvitationMethodView::create() { return initialised(new InvitationMethodView); }

bool InvitationMethodView::init() {
    if (!initWithLayout("InvitationMethodView")) return false;
    onTapBeside(m_touchNode);
    m_infoLabel1->setString(lang("105059"));
    m_infoLabel2->setString(lang("105063"));
    CCCommonUtils::setButtonTitle(m_goFacebookBtn, lang("105060"));
    CCCommonUtils::setButtonTitle(m_goTwitterBtn, lang("105061"));
    news()->addObserver(this, &InvitationMethodView::takePlaying, "MFBFriendsList");
    news()->addObserver(this, &InvitationMethodView::takeInvitable, "MFBInviteFriends");
    news()->addObserver(this, &InvitationMethodView::onLogIn, "MFBLoginSucess");
    news()->addObserver(this, &InvitationMethodView::onBound, "UserBindOK");
    return true;
}

void InvitationMethodView::onGoFacebookClick(Object*, ControlEvent) {
    data()->isInOuterActivity = true;
    m_installedFriends = nullptr;
    m_invitableFriends = nullptr;
    m_waited = 0;
    schedule(&InvitationMethodView::checkLists, 0.2f);
    if (!m_buttonWait) m_buttonWait = GameController::getInstance()->showWaitInterface(m_goFacebookBtn, 64);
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

void InvitationMethodView::onLogIn(Object*) {
    if (socialNetwork::acceptLogIn(m_storedFacebookId)) FBUtilies::inviteFriends();
}

void InvitationMethodView::onBound(Object*) {
    GameController::getInstance()->removeWaitInterface();
    FBUtilies::inviteFriends();
}

void InvitationMethodView::takePlaying(Object* object) {
    GameController::getInstance()->removeWaitInterface();
    auto* list = dynamic_cast<Array*>(object);
    m_installedFriends = list ? list : socialNetwork::playingFriends();
}

void InvitationMethodView::takeInvitable(Object* object) {
    auto* list = dynamic_cast<Array*>(object);
    m_invitableFriends = list ? list : socialNetwork::invitableFriends();
}

void InvitationMethodView::checkLists(float seconds) {
    if (!m_installedFriends && !m_invitableFriends) return;
    m_waited += seconds;
    if ((!m_installedFriends || !m_invitableFriends) && m_waited < patienceForSecondList) return;
    unschedule(&InvitationMethodView::checkLists);
    if (m_buttonWait) m_buttonWait->remove();
    Array* friends = Array::create();
    for (const Array* list : std::initializer_list<const Array*>{m_installedFriends, m_invitableFriends})
        for (long i = 0; list && list->dictAt(i); ++i) friends->addObject(list->dictAt(i));
    closeSelf();
    data()->isInOuterActivity = true;
    if (friends->count())
        PopupViewController::getInstance()->addPopupInView(FacebookInviteView::create(friends, "0"));
    else
        FBUtilies::postFBSelectedFriendList(friends, lang("107077"), "0");
}

void InvitationMethodView::bindLayout(LayoutBinder& layout) {
    layout.member("m_touchNode", m_touchNode).member("m_infoLabel1", m_infoLabel1).member("m_infoLabel2", m_infoLabel2);
    layout.member("m_goFacebookBtn", m_goFacebookBtn).member("m_goTwitterBtn", m_goTwitterBtn);
    layout.selector("onCloseClick", this, &InvitationMethodView::onCloseClick);
    layout.selector("onGoFacebookClick", this, &InvitationMethodView::onGoFacebookClick);
    layout.selector("onGoTwitterClick", this, &InvitationMethodView::onGoTwitterClick);
}

}
