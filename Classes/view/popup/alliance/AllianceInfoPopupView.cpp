/*
 * Shows an alliance's main page with its facts, flag, badges and the buttons that lead on. `init`
 * fills the page from the given record and starts the badges at 0; `onEnter` adds the title,
 * subscribes to notices, draws the flag and asks the server for the current state. From then on
 * the page follows the notices: new counts refresh the badges, the facts and, if it differs, the
 * flag. The page needs a record with a uid and closes itself without one.
 */
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceFunView.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"

namespace game {

AllianceInfoPopupView* AllianceInfoPopupView::create(AllianceInfo* alliance) { return initialised(new AllianceInfoPopupView, alliance); }

bool AllianceInfoPopupView::init(AllianceInfo* alliance) {
    if (!initWithLayout("AllianceInfoViewCCB")) return false;
    // A null record is accepted: `init` still succeeds, and `onEnter` closes the page. Code that
    // runs before that has to allow for null, as `showFacts` does.
    m_alliance = alliance ? alliance->living() : nullptr;
    stretchToWindow({m_sideBar9Spr}, {m_bottomNode});
    setTexts();
    // In a low window, the advice would cross the parchment's lower edge or be behind the buttons.
    constexpr float edge = 12;
    // Half the text's height leads from the label's centre to its lower edge. With the parchment's
    // bottom at 100, the limit is 112: a text centred at 150 and 60 high ends at 120 and is shown,
    // one 80 high ends at 110 and is hidden. The stretching and `setTexts` must come first, since
    // they determine these values.
    const float endOfAdvice = m_bottomLabel->getPositionY() - m_bottomLabel->getTextSize().height / 2;
    m_adviceNode->setVisible(m_sideBar9Spr->boundingBox().getMinY() + edge < endOfAdvice);
    makeIconsTappable();
    showFacts();
    // Counts arrive only with the notice "alliance_get_notify_count", so the badges start from a
    // defined state.
    for (const int badge : {Help, Wars, Members}) showNotifyByTypeAndNum(badge, 0);
    allianceScreens::fetchOwnMails();
    RankWatch::addTo(this, [] { request::allianceState(); });
    PageRefresh::addTo(this, {"msg_alliance_help_num_change", "msg_change_alliance_military_num", "NeedSendGetAllianceInfo",
                              "msg_collect_soldier_add_power"});
    return true;
}

void AllianceInfoPopupView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_flagNode, m_bottomNode, m_adviceNode, m_sideBar9Spr, m_helpNotifyNode, m_memberNotifyNode, m_warNotifyNode,
                 m_smallFlagSpr, m_helpSpr, m_memberSpr, m_warSpr, m_buildSpr, m_AllianceNameLabel, m_presidentTitleLabel, m_presidentLabel,
                 m_bottomLabel, m_powerLabel, m_memberLabel, m_language, m_helpButtonLabel, m_memberButtonLabel, m_warButtonLabel,
                 m_buildButtonLabel, m_helpNotifyNum, m_memberNotifyNum, m_warNotifyNum, m_configButton, m_mailButton);
    // The strings are the names by which the layout refers to the handlers, so they must stay in
    // step with the layout even if a method is renamed.
    layout.selector("onHelpClick", this, &AllianceInfoPopupView::onHelpClick);
    layout.selector("onMemberClick", this, &AllianceInfoPopupView::onMemberClick);
    layout.selector("onWarClick", this, &AllianceInfoPopupView::onWarClick);
    layout.selector("onBuildClick", this, &AllianceInfoPopupView::onBuildClick);
    layout.selector("onConfigClick", this, &AllianceInfoPopupView::onConfigClick);
    layout.selector("onMailClick", this, &AllianceInfoPopupView::onMailClick);
}

void AllianceInfoPopupView::setTexts() {
    m_helpButtonLabel->setString(lang(texts::allianceHelp));
    m_warButtonLabel->setString(lang(texts::allianceWars));
    m_memberButtonLabel->setString(lang(texts::members));
    m_buildButtonLabel->setString(lang(texts::allianceBuildings));
    m_bottomLabel->setString(lang(texts::defaultAnnouncement));
    fitButtonTitle(m_configButton, lang(texts::manageAlliance));
    fitButtonTitle(m_mailButton, lang(texts::mailToAllTitle));
}

// Gives each icon a tap area that calls the same handler as its button. The handlers use neither
// argument, so null is enough for the sender.
void AllianceInfoPopupView::makeIconsTappable() {
    TapArea::addTo(m_warSpr, [this] { onWarClick(nullptr, ControlEventTouchUpInside); });
    TapArea::addTo(m_helpSpr, [this] { onHelpClick(nullptr, ControlEventTouchUpInside); });
    TapArea::addTo(m_buildSpr, [this] { onBuildClick(nullptr, ControlEventTouchUpInside); });
    TapArea::addTo(m_memberSpr, [this] { onMemberClick(nullptr, ControlEventTouchUpInside); });
}

void AllianceInfoPopupView::onEnter() {
    PopupBaseView::onEnter();
    // Closing is put off until the page has finished entering. The early return also skips the
    // rest, which reads `m_alliance` without a test, and leaves the observers below unregistered.
    if (!m_alliance || m_alliance->uid.empty()) return scheduleOnce(&AllianceInfoPopupView::closeWithoutAlliance, 0);
    showTitle(allianceScreens::titleOf(*m_alliance), HudPlainPage);
    // The observers come before the request, so that notices raised by its answer find the page
    // listening.
    news()->addObserver(this, &AllianceInfoPopupView::changeAllicaneIcon, "msg_change_alliance_icon");
    news()->addObserver(this, &AllianceInfoPopupView::updateAnnounce, "msg_change_alliance_announce");
    news()->addObserver(this, &AllianceInfoPopupView::getNotifyCallBack, "alliance_get_notify_count");
    initFun();
    askServer();
}

void AllianceInfoPopupView::askServer() { request::allianceState(); }

void AllianceInfoPopupView::onExit() {
    alliances()->restoreAliWarReadVec();
    PopupBaseView::onExit();
}

void AllianceInfoPopupView::closeWithoutAlliance(float) { closeSelf(); }

void AllianceInfoPopupView::showFacts() {
    if (!m_alliance) return;
    allianceScreens::showName(m_AllianceNameLabel, *m_alliance);
    m_memberLabel->setString(allianceScreens::headCount(*m_alliance));
    allianceScreens::showLeader(m_presidentTitleLabel, m_presidentLabel, *m_alliance);
    m_powerLabel->setString(CC_CMDITOAL(m_alliance->fightpower));
    m_language->setString(allianceScreens::languageOf(*m_alliance));
    allianceScreens::showLanguageFlag(m_smallFlagSpr, *m_alliance);
}

// Remembers which flag is drawn, so that `getNotifyCallBack` can tell whether it is out of date.
// Repeated calls don't pile up flags, because `addTo` replaces the holder's children.
void AllianceInfoPopupView::initFun() {
    m_shownFlag = m_alliance->getAllianceIcon();
    AllianceFlagPar::addTo(m_flagNode, m_shownFlag);
}

void AllianceInfoPopupView::showNotifyByTypeAndNum(int type, int count) {
    if (type == Help) allianceScreens::showBadge(m_helpNotifyNode, m_helpNotifyNum, count);
    if (type == Wars) allianceScreens::showBadge(m_warNotifyNode, m_warNotifyNum, count);
    // The count of 3 reaches an officer as 3 and a lower rank as 0. The other two badges don't
    // depend on the rank.
    if (type == Members) allianceScreens::showBadge(m_memberNotifyNode, m_memberNotifyNum, ownAlliance().rank >= RANK_OFFICER ? count : 0);
}

// Updates after changes of the alliance

void AllianceInfoPopupView::changeAllicaneIcon(Object*) { initFun(); }

void AllianceInfoPopupView::updateAnnounce(Object*) { allianceScreens::publishAnnouncement(); }

void AllianceInfoPopupView::getNotifyCallBack(Object* object) {
    const auto* counts = dynamic_cast<Dictionary*>(object);
    if (!counts) return;
    // The record can lose its uid while the page is open, and then there is no alliance left to
    // show.
    if (m_alliance->uid.empty()) return closeSelf();
    showNotifyByTypeAndNum(Help, counts->intForKey("help"));
    showNotifyByTypeAndNum(Wars, counts->intForKey("war"));
    showNotifyByTypeAndNum(Members, counts->intForKey("member"));
    showFacts();
    // The flag is rebuilt only if it differs, as a new one would start its effects afresh.
    if (m_shownFlag != m_alliance->getAllianceIcon()) initFun();
}

// Handlers of the buttons

void AllianceInfoPopupView::onHelpClick(Object*, ControlEvent) { allianceScreens::open(AllianceHelpView::create(false)); }

void AllianceInfoPopupView::onMemberClick(Object*, ControlEvent) { allianceScreens::openMembers(m_alliance->uid); }

void AllianceInfoPopupView::onWarClick(Object*, ControlEvent) { allianceScreens::open(AllianceWarPopupView::create()); }

// This button opens no page, only a hint.
void AllianceInfoPopupView::onBuildClick(Object*, ControlEvent) { flyHintById(texts::allianceBuildingsComeLater); }

void AllianceInfoPopupView::onConfigClick(Object*, ControlEvent) { allianceScreens::open(AllianceFunView::create()); }

void AllianceInfoPopupView::onMailClick(Object*, ControlEvent) { allianceScreens::openMail(); }

}
