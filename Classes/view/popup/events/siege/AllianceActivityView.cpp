/*
 * Runs the main page of the monster siege, which shows a countdown, an invitation to call the
 * monsters or the current wave. All of it is drawn from the shared state returned by siege(). An
 * answer from the server goes through onState, which parses it, redraws with freshView and posts
 * news for other views. Between answers, tick compares the clock with that state: it redraws the
 * page when the phase changes, otherwise updates just the times, and asks again when a new wave is
 * due. m_phase holds the phase last drawn.
 */
#include "Classes/view/popup/events/siege/AllianceActivityView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/alliance/war/AllianceWarPopupView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/siege/AllianceActivityRewardView.h"

namespace game {

namespace {
// Indexes of the labels in m_lines, which count from 1.
enum Line { Wave = 1, Monsters, Place, NextWave, Advice };

// The lambda is needed because `create` takes a parameter, while the table's factory is called
// without one.
const ViewEntry<AllianceActivityView> s_entry(
    "AllianceActivityView", [] { return AllianceActivityView::create(nullptr); }, true);

// Returns a reference to the controller's object, so parsing an answer here also updates what
// AllianceActivityRewardView reads.
AllianceActivityInfo& siege() { return events()->siege; }
}

AllianceActivityView* AllianceActivityView::create(ActivityEventObj*) { return initialised(new AllianceActivityView); }

bool AllianceActivityView::init() {
    if (!loadEventDialog(this, "AllianceActivityTipView")) return false;
    setModelLayerOpacity(160);
    onTapBeside(m_clickArea);
    TapArea::addTo(
        m_coordinateNode, [this] { flashPlace(); }, steadyFinger, 1);
    for (Button* button : {m_btnCheck.get(), m_btnReward.get(), m_bCheckReward.get()}) fitButtonTitle(button, lang(texts::siegeRewards));
    fitButtonTitle(m_bDetail, lang(texts::siegeBattles));
    m_startTip->setString(lang(texts::whatMonsterSiegeIs));
    // Shows the last known state while the request is under way and sets m_phase, with which tick
    // compares.
    freshView();
    schedule(&AllianceActivityView::tick, countdownInterval);
    ask(waiting());
    return true;
}

void AllianceActivityView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea, m_titleTxt, m_loadingNode, m_readyNode, m_readyTime, m_readyTip, m_startNode, m_startTxt, m_startTip,
                 m_detailNode, m_sNode, m_coordinateNode, m_btnCheck, m_btnReward, m_btnBattle, m_bCheckReward, m_bDetail);
    layout.members("m_bTxt", m_lines);
    layout.selector("onCloseClick", this, &AllianceActivityView::onCloseClick)
        .selector("onInfoClick", this, &AllianceActivityView::onInfoClick);
    layout.selector("onRewardClick", this, &AllianceActivityView::onRewardClick)
        .selector("onBattleClick", this, &AllianceActivityView::onBattleClick);
    layout.selector("onDetailClick", this, &AllianceActivityView::onDetailClick);
}

// Requesting the siege's state

void AllianceActivityView::ask(Outcome outcome) {
    // Noted when sending, not when the answer arrives, so the pause in tick counts from the
    // request.
    m_askedAt = now();
    (new MonsterSiegeActivityInfoCommand)->sendAndRelease(outcome.granted(&AllianceActivityView::onState));
}

// Marks the page as waiting while a request runs. onBattleClick checks m_isWaiting, so a second
// tap cannot start the siege twice.
Outcome AllianceActivityView::waiting() { return Outcome(this).raising(m_isWaiting).blocking(m_loadingNode); }

void AllianceActivityView::onState(Object* result) {
    const Dictionary* answer = answerOf(result);
    if (!answer) return;
    siege().parse(answer);
    freshView();
    // Must come last: the reward dialog redraws on this news and has to find the new state already
    // parsed.
    post(AllianceActivityInfo::news);
}

void AllianceActivityView::onStarted(Object* result) {
    const Dictionary* answer = answerOf(result);
    if (!answer || !answer->has("pointId")) return log::warning("MonsterSiegeStartCommand error");
    // The answer may come after the player has opened something else, and a jump on the map would
    // then interrupt them.
    if (popups()->isOnTop(this)) jumpToTile(answer->intForKey("pointId"), true);
}

// Updating the page

void AllianceActivityView::freshView() {
    m_phase = siege().phaseAt(now());
    // The fight can end before its phase does. From siegeET on, the page shows the ready node
    // although m_phase is still Siege.
    const bool isOpen = m_phase == Phase::Open, isFighting = m_phase == Phase::Siege && now() < siege().siegeET;
    m_startNode->setVisible(isOpen);
    m_detailNode->setVisible(isFighting);
    m_readyNode->setVisible(!isOpen && !isFighting);
    if (isFighting) showWave();
    // Has to follow the visibility changes, because showTimes chooses the title by whether
    // m_detailNode is visible.
    showTimes();
}

void AllianceActivityView::showWave() {
    constexpr float rowHeight = 30;
    constexpr Color3 grey{178, 178, 178}, red{236, 68, 58};
    m_lines[Wave]->setString(lang(texts::currentWave, CC_ITOA(siege().round)));
    // The number is left blank here, since the counts follow in the lines below, one for each
    // name.
    m_lines[Monsters]->setString(lang(texts::monsterCount, ""));
    m_lines[Place]->setString(text::format("X: %d,y: %d", siege().x, siege().y));
    m_lines[Advice]->setString(lang(texts::supportWeakMembers));

    // Adds up rows whose monsters share a name: 20 and 30 of the same name become one line with
    // 50. The map also sorts the lines by name.
    std::map<std::string, std::int64_t> counts;
    const Array* monsters = siege().getMonsterInfo();
    for (unsigned i = 0; i < monsters->count(); ++i)
        if (const Dictionary* row = monsters->dictAt(i))
            counts[CCCommonUtils::getNameById(row->stringForKey("monsterId"))] += row->longForKey("count");
    // Without this, the lines of the previous wave would remain under the new ones.
    m_sNode->removeAllChildren();
    float y = m_lines[Monsters]->getPositionY();
    for (const auto& [name, count] : counts) {
        // Lines go downwards from the heading: with the heading at 200 they are at 170, 140 and so
        // on.
        y -= rowHeight;
        addEventLine(m_sNode, name, Point(m_lines[Monsters]->getPositionX(), y), grey);
        // The anchor at the right edge aligns the counts by their last digit, whatever their
        // length.
        addEventLine(m_sNode, "X " + CC_CMDITOA(count), Point(m_lines[Place]->getPositionX(), y), red)->setAnchorPoint(1, 0.5f);
    }
}

void AllianceActivityView::showTimes() {
    const AllianceActivityInfo& state = siege();
    const auto showReady = [this](const std::string& time, const std::string& tip) {
        m_readyTime->setString(time);
        m_readyTip->setString(tip);
    };
    // Chosen again on each update, because the player can join or leave an alliance while the page
    // is open.
    fitButtonTitle(m_btnBattle, lang(data()->playerInfo.isInAlliance() ? texts::callTheMonsters : texts::joinAllianceForSiege));
    m_titleTxt->setString(m_detailNode->isVisible() ? timeUntil(texts::siegeEndsIn, state.siegeET) : lang(texts::monsterSiege));
    switch (m_phase) {
        case Phase::NoData: return showReady(lang(texts::onCalendar), lang(texts::whatMonsterSiegeIs));
        case Phase::Waiting: return showReady(timeUntil(texts::startsIn, state.activityST), lang(texts::whatMonsterSiegeIs));
        case Phase::Paying:
            // A userState of 2 means the city fell and 0 that the player took no part. Other
            // values get the neutral text that the siege is over.
            return showReady(timeUntil(texts::rewardsIn, state.rewardTime), lang(state.userState == 2   ? texts::cityFellToMonsters
                                                                                 : state.userState == 0 ? texts::youMissedThisSiege
                                                                                                        : texts::citySiegeIsOver));
        case Phase::Open: return m_startTxt->setString(timeUntil(texts::timeLeft, state.activityET));
        case Phase::Siege:
            m_lines[NextWave]->setString(
                now() < state.nextRoundTime ? lang(texts::nextWave) + timeUntil(texts::nextWaveTime, state.nextRoundTime) : "");
            [[fallthrough]];  // show the text of the next phase, because the siege can be over before this phase ends
        case Phase::Over: return showReady(lang(texts::citySiegeIsOver), "");
    }
}

void AllianceActivityView::tick(float) {
    constexpr int retryPause = 2;
    constexpr float afterPayment = 0.8f;
    const AllianceActivityInfo& state = siege();
    // The end of the fight is tested separately, because the phase may stay Siege at that moment
    // and the comparison alone would not switch the nodes.
    if (state.phaseAt(now()) != m_phase || now() == state.siegeET)
        freshView();
    else
        showTimes();
    if (m_phase == Phase::Paying && now() == state.rewardTime) scheduleOnce(&AllianceActivityView::askLater, afterPayment);
    // The known wave has run out, but the state still holds the old time. A nextRoundTime of 0
    // means that no further wave is known, so nothing is due.
    const bool isWaveDue = m_phase == Phase::Siege && now() < state.siegeET && state.nextRoundTime && now() >= state.nextRoundTime;
    // If the last request went out at 1000, the next may follow at 1002. Each one sent here uses
    // up one of m_retries, and at 0 none is sent.
    if (isWaveDue && m_retries > 0 && now() - m_askedAt >= retryPause) {
        --m_retries;
        askServer();
    }
}

// Handling the buttons

void AllianceActivityView::flashPlace() {
    // Stops a flash that is still running, so quick taps lead to one jump instead of several. The
    // jump comes last in the sequence, after 0.25 + 0.2 + 0.05 = 0.5 seconds.
    m_coordinateNode->stopAllActions();
    m_coordinateNode->runAction(Sequence::create(FadeTo::create(0.25f, 110), FadeTo::create(0.2f, 2), DelayTime::create(0.05f),
                                                 Callback::createWeak(this, &AllianceActivityView::goToSiege)));
}

void AllianceActivityView::goToSiege() { jumpToTile(WorldController::getIndexByPoint(Point(siege().x, siege().y)), true); }

void AllianceActivityView::onInfoClick(Object*, ControlEvent) { openDialog(TipsView::create(lang(texts::howMonsterSiegeWorks))); }

// This page stays open below the dialog, so it goes on requesting the state and posting the news
// that refreshes the rewards.
void AllianceActivityView::onRewardClick(Object*, ControlEvent) { openDialog(AllianceActivityRewardView::create()); }

void AllianceActivityView::onBattleClick(Object*, ControlEvent) {
    constexpr int officer = 4;
    if (m_isWaiting) return;
    // Checked before the rank, which has a meaning only for members of an alliance.
    if (!data()->playerInfo.isInAlliance()) {
        closeSelf();
        popups()->openPage(JoinAllianceView::create(11));
        return;
    }
    // Rank 3 gets the explanation, while rank 4 and above can call the monsters.
    if (data()->playerInfo.allianceInfo->rank < officer) return openDialog(TipsView::create(lang(texts::rankCannotCallMonsters)));
    (new MonsterSiegeStartCommand)->sendAndRelease(waiting().granted(&AllianceActivityView::onStarted));
}

void AllianceActivityView::onDetailClick(Object*, ControlEvent) {
    closeSelf();
    popups()->openPage(AllianceWarPopupView::create());
}

}
