/*
 * Lists the wars of the player's alliance on three tabs, for attacks, defences and rallies, with a
 * badge for unseen wars on each tab. `requestDataInfo` asks the server, and the arriving list
 * leads through `updateInfo` to `refreshPage`, which filters the shared list of wars into
 * `m_pageRows` and reloads the table. `m_page` is the chosen tab and `m_shownPage` the one whose
 * rows are in the table, and they differ while an answer is awaited. The flag `allianceWarDirty`
 * says that the known list is outdated, which also decides whether the first choice of tab is
 * final.
 */
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/war/AllianceWarResultView.h"
#include "Classes/view/popup/alliance/war/AllianceWarRows.h"
#include "Classes/view/popup/alliance/war/warScreens.h"

namespace game {

namespace {
using Page = AllianceWarPopupView::Page;
// Indexed by `Page`, so the order must match the enum from `AttackPage` to `RallyPage`.
// `refreshNotify` also takes its number of counters from here.
constexpr const char* pageTitles[] = {texts::attackCaption, texts::defenceCaption, texts::rallies};

// Only a war in which the alliance attacks can be on the page of rallies. A joint attack on the
// alliance is still a defence. Other values of `mySide` give `NoPage`, which keeps the war out of
// the lists and badges.
Page pageOf(const AllianceTeamInfo& war) {
    if (war.mySide == 1) return war.teamBattle ? Page::RallyPage : Page::AttackPage;
    return war.mySide == 0 ? Page::DefencePage : Page::NoPage;
}

bool isSeen(const AllianceTeamInfo& war) { return alliances()->ifReadByWarReadId(text::toInt(war.marchId)); }

bool hasWarsOn(Page page) {
    return std::any_of(alliances()->teams.begin(), alliances()->teams.end(), [page](const auto& war) { return pageOf(*war) == page; });
}
}

AllianceWarPopupView* AllianceWarPopupView::create() { return initialised(new AllianceWarPopupView); }

bool AllianceWarPopupView::init() {
    if (!load("AllianceWarViewCCB")) return false;
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    // Without an alliance the content stays hidden, and `requestDataInfo` sends nothing either.
    m_mainNode->setVisible(requireAlliance(texts::alliesJoinRallies));
    for (int page = AttackPage; page <= RallyPage; ++page) fitButtonTitle(m_tab[page], lang(pageTitles[page]));
    m_selfLabel->setString(lang(texts::ourSide));
    m_enemyLabel->setString(lang(texts::theEnemy));
    m_emptyTxt->setString(lang(texts::nobodyIsFighting));
    return true;
}

void AllianceWarPopupView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_mainNode, m_selfLabel, m_enemyLabel, m_emptyTxt);
    layout.members("m_tab", m_tab).members("m_notifyNode", m_notifyNode);
    layout.members("m_notifyNum", m_notifyNum);
    layout.selector("onTabClick", this, &AllianceWarPopupView::onTabClick);
}

void AllianceWarPopupView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::allianceWars), data()->playerInfo.isInAlliance() ? HudWarRecord : HudPlainPage);
    for (const char* name : {warScreens::rowEnded, "msg_change_alliance_military_num", "NeedSendGetAllianceInfo"})
        news()->addObserver(this, &AllianceWarPopupView::refresh, name);
    news()->addObserver(this, &AllianceWarPopupView::updateInfo, warScreens::listArrived);
    news()->addObserver(this, &AllianceWarPopupView::openResults, "alliance_open_war_record");
    // Both values are read before `refreshPage`, which replaces `NoPage` with a real tab. The wars
    // already known are shown at once, and the server is asked only if they are outdated.
    const bool isStale = world()->allianceWarDirty, isFirst = m_page == NoPage;
    refreshPage();
    if (!isStale) return;
    // The open tab was chosen from an outdated list of wars, so choose again when the new list arrives.
    if (isFirst) m_page = NoPage;
    requestDataInfo();
}

void AllianceWarPopupView::askServer() {
    // If no list of wars has arrived yet, let the first list decide which tab is open.
    if (alliances()->teams.empty() && world()->allianceWarDirty) m_page = NoPage;
    requestDataInfo();
}

void AllianceWarPopupView::onExit() {
    AllianceListPage::onExit();
    // The list of read wars is restored before the unseen ones are counted, so that the number
    // given to other screens is based on the restored list.
    alliances()->restoreAliWarReadVec();
    refreshAliWarNotifyCount();
}

void AllianceWarPopupView::onTabClick(Object* sender, ControlEvent) {
    // The tag of each tab's button holds its `Page` value.
    const auto page = static_cast<Page>(static_cast<Node*>(sender)->getTag());
    if (page == m_page) return;
    // The table isn't touched yet. Its rows change when the request succeeds or fails, since both
    // paths end in `refreshPage`.
    m_page = page;
    requestDataInfo();
}

/// Reloads the list after a delay, because the server may still list a war shortly after its end.
void AllianceWarPopupView::refresh(Object*) {
    // Several messages in a row lead to a single request, because one that is already scheduled is
    // kept. The delay is at least 1 second: with 4 seconds left in the interval it's 4, and with
    // none left it's 1.
    if (!isScheduled(&AllianceWarPopupView::requestDataInfo))
        scheduleOnce(&AllianceWarPopupView::requestDataInfo, std::max(1.0f, m_interval.secondsLeft()));
}

void AllianceWarPopupView::requestDataInfo(float) {
    if (!data()->playerInfo.isInAlliance()) return;
    // Starts the interval whose remaining time `refresh` waits for.
    m_interval.begin();
    // If the request fails, show the wars that are already known.
    request::allianceWars(Outcome(this).spinnerOver(m_infoList).failed(&AllianceWarPopupView::refreshPage));
}

void AllianceWarPopupView::updateInfo(Object* answer) {
    // An answer that isn't a dictionary is ignored, and the list stays marked as outdated.
    if (!dynamic_cast<Dictionary*>(answer)) return;
    // Cleared before the refresh, which shows the text for an empty page only if the list is up to
    // date.
    world()->allianceWarDirty = false;
    refreshPage();
}

void AllianceWarPopupView::openResults(Object*) { allianceScreens::open(AllianceWarResultView::create()); }

void AllianceWarPopupView::refreshPage() {
    if (m_page == NoPage) jumpToPage();
    showTabs();
    m_pageRows.clear();
    for (const auto& war : alliances()->teams)
        if (pageOf(*war) == m_page) m_pageRows.push_back(war);
    // While the list is outdated, an empty page may only mean that the wars haven't arrived, so
    // the text is held back.
    m_emptyTxt->setVisible(m_pageRows.empty() && !world()->allianceWarDirty);
    refreshNotify();
    // Stores the new page and compares the old one with it in a single step. The same tab is
    // reloaded in place, while a change of tab reloads the table normally. `m_shownPage` has to be
    // set before either reload, because `tableCellAtIndex` chooses the type of row by it.
    if (std::exchange(m_shownPage, m_page) == m_page)
        reloadInPlace(m_table);
    else
        m_table->reloadData();
}

/// The selected tab is taller, and its badge moves up with it.
void AllianceWarPopupView::showTabs() {
    constexpr float chosenHeight = 60, plainHeight = 50, badgeInset = 10;
    selectTab(m_tab, m_page);
    for (int page = AttackPage; page <= RallyPage; ++page) {
        const float height = page == m_page ? chosenHeight : plainHeight;
        m_tab[page]->setPreferredSize({m_tab[page]->getContentSize().width, height});
        // For tabs at y 300, the badge is at 350 on the selected tab and at 340 on the others.
        m_notifyNode[page]->setPositionY(m_tab[page]->getPositionY() + height - badgeInset);
    }
}

void AllianceWarPopupView::jumpToPage() {
    // Rallies come first, then attacks, then defences. If there are no wars at all, the tab for
    // attacks opens.
    m_page = hasWarsOn(RallyPage) ? RallyPage : !hasWarsOn(AttackPage) && hasWarsOn(DefencePage) ? DefencePage : AttackPage;
}

void AllianceWarPopupView::refreshNotify() {
    int unseen[std::size(pageTitles)] = {};
    for (const auto& war : alliances()->teams) {
        const Page page = pageOf(*war);
        // `NoPage` has to be skipped before `unseen` is indexed with the page.
        if (page == NoPage || isSeen(*war)) continue;
        // Wars on the open tab are being shown now, so they are recorded as read instead of
        // counted. The badge of the open tab is therefore set to 0.
        if (page == m_page)
            alliances()->refreshAliWarReadVec(text::toInt(war->marchId));
        else
            ++unseen[page];
    }
    for (int page = AttackPage; page <= RallyPage; ++page) allianceScreens::showBadge(m_notifyNode[page], m_notifyNum[page], unseen[page]);
}

void AllianceWarPopupView::refreshAliWarNotifyCount() {
    // The number is stored before the message is sent, so that observers read the new value.
    ownAlliance().militaryNum = alliances()->countUnseenWars();
    post("msg_change_alliance_military_num");
}

TableViewCell* AllianceWarPopupView::tableCellAtIndex(TableView*, long index) {
    AllianceTeamInfo* war = m_pageRows[index];
    // Uses `m_shownPage` rather than `m_page`: after a tap on another tab, `m_pageRows` still
    // holds the old wars until the answer arrives, and scrolling must go on creating the matching
    // type of row. Defences and rallies share the second type.
    if (m_shownPage == AttackPage) return rowWith<AllianceWarViewCell>(war);
    return rowWith<AllianceWarViewGatherCell>(war);
}

}
