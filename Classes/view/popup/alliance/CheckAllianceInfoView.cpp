/*
 * Shows one alliance's public data and its introduction in a scrollable area. The page is built
 * once in init, while initFun writes the changing data, both on entering and on each
 * "alliance_get_notify_count" notification. Since initFun runs repeatedly, showIntroduction and
 * showFlag compare with what is on screen and do nothing if it is unchanged. For the player's own
 * alliance, the page also asks the server for data each time it is entered.
 */
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

namespace {
constexpr int listPriority = 3;
}

CheckAllianceInfoView* CheckAllianceInfoView::create(AllianceInfo* alliance) { return initialised(new CheckAllianceInfoView, alliance); }

bool CheckAllianceInfoView::init(AllianceInfo* alliance) {
    // Without an alliance or a loadable layout, init fails before any member is used. The later
    // steps rely on both.
    if (!alliance || !initWithLayout("CheckNewAllianceInfoViewEx")) return false;
    m_alliance = alliance->living();
    // Stretching comes before addIntroduction, which enlarges the stretched list and builds the
    // scroll view from it.
    stretchToWindow({m_funList, m_sideBar9Spr}, {m_bottomNode});
    setTexts();
    addIntroduction();
    if (m_alliance->isOwn()) PageRefresh::addTo(this, {"NeedSendGetAllianceInfo", "msg_collect_soldier_add_power"});
    return true;
}

void CheckAllianceInfoView::bindLayout(LayoutBinder& layout) {
    JoiningPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_allianceIcon, m_funList, m_bottomNode, m_sideBar9Spr, m_smallFlagSpr, m_nameTxt, m_leaderTxt,
                 m_presidentTitleLabel, m_powerTxt, m_membersTxt, m_language, m_bottomTitle, m_bottomLabel);
}

void CheckAllianceInfoView::setTexts() {
    m_bottomTitle->setString(lang(texts::introduction));
    fitButtonTitle(m_joinAlliance, lang(texts::joinAllianceNow));
    fitButtonTitle(m_applyBtn, lang(texts::applyToAlliance));
    fitButtonTitle(m_rovkeBtn, lang(texts::cancelButton));
    setRowOfTitles({{m_btnMail, lang(texts::mailLeader)}, {m_btnMember, lang(texts::members)}, {m_btnComment, lang(texts::leaveNote)}});
}

// Must run only once per page, because each run for a member adds another 80 to the heights: a
// list of 500 becomes 580. The resizing comes before addScrollView, so that the scroll view is
// made from the final size.
void CheckAllianceInfoView::addIntroduction() {
    constexpr float barHeight = 80;
    // Members see no button bar, so the text gets the bar's space.
    if (data()->playerInfo.isInAlliance())
        for (Node* node : {m_funList.get(), m_sideBar9Spr.get()})
            node->setContentSize(node->getContentSize().width, node->getContentSize().height + barHeight);
    // The label becomes a child of the scroll view, so its x counts from there and no longer from
    // its place in the layout.
    m_bottomLabel->setPositionX(0);
    m_introduction = addScrollView(m_funList);
    m_introduction->setTouchPriority(listPriority);
    m_introduction->addChild(m_bottomLabel);
}

void CheckAllianceInfoView::showIntroduction() {
    const std::string text = m_alliance->intro.empty() ? lang(texts::noIntroductionYet) : m_alliance->intro;
    // Leave an unchanged text alone, to keep the scroll position.
    if (m_bottomLabel->getString() == text) return;
    m_bottomLabel->setString(text);
    // The content is at least as high as the visible area. In a list of 500, a text of 300 gets a
    // height of 500, and a text of 800 gets 800 and can be scrolled.
    const float height = std::max(m_funList->getContentSize().height, m_bottomLabel->boundingBox().size.height);
    showFromTop(m_introduction, m_bottomLabel, height);
}

void CheckAllianceInfoView::showFlag() {
    // m_shownFlag starts empty and then holds the icon on display, so a flag is built only when
    // the icon differs.
    if (m_shownFlag == m_alliance->getAllianceIcon()) return;
    m_shownFlag = m_alliance->getAllianceIcon();
    AllianceFlagPar::addTo(m_allianceIcon, m_shownFlag);
}

void CheckAllianceInfoView::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::allianceTitle), HudPlainPage);
    news()->addObserver(this, &CheckAllianceInfoView::initFun, "alliance_get_notify_count");
    initFun();
    chooseButton();
    // The page first shows the data at hand, then requests newer data, but only for the player's
    // own alliance.
    if (m_alliance->isOwn()) askServer();
}

// Serves as observer and as a direct call from onEnter; the argument is ignored. It reads
// everything from m_alliance, so it can run at any time after init.
void CheckAllianceInfoView::initFun(Object*) {
    allianceScreens::showName(m_nameTxt, *m_alliance);
    m_membersTxt->setString(allianceScreens::headCount(*m_alliance));
    allianceScreens::showLeader(m_presidentTitleLabel, m_leaderTxt, *m_alliance);
    m_powerTxt->setString(CC_CMDITOAL(m_alliance->fightpower));
    m_language->setString(allianceScreens::languageOf(*m_alliance));
    allianceScreens::showLanguageFlag(m_smallFlagSpr, *m_alliance);
    showIntroduction();
    showFlag();
    m_btnMember->setEnabled(isOfOwnKingdom());
    // Leaders cannot write to themselves, so the button is disabled if the player's uid is the
    // leader's.
    m_btnMail->setEnabled(data()->playerInfo.uid != m_alliance->leaderUid);
}

void CheckAllianceInfoView::openOwnAlliance() { allianceScreens::openHome(); }

}
