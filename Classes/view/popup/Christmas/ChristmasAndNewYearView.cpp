/*
 * Shows the Christmas event as a page with two tabs, daily gifts and either socks or snowballs,
 * plus a dialog that counts down to the next phase. The phase given to `create` decides which
 * second tab is used. `fetchTab` asks the server if the stored data is absent or out of date, and
 * otherwise calls `addTab` at once; after a request, the notification handled by `onDataInit`
 * leads to `addTab`. Tabs are therefore created one by one, and `showTab` decides which of them is
 * visible.
 */
#include "Classes/view/popup/Christmas/ChristmasAndNewYearView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/view/popup/Christmas/ChristmasLoginRDView.h"
#include "Classes/view/popup/Christmas/SnowBallActivityViewPopUp.h"
#include "Classes/view/popup/Christmas/SocksExchangeView.h"

namespace game {

namespace {
using Christmas = ChristmasActController;
constexpr float tabY = -682;
constexpr Size pageSize{640, 852};

const ViewEntry<ChristmasAndNewYearView> s_entry("ChristmasAndNewYearView",
                                                 [] { return ChristmasAndNewYearView::create(Christmas::Socks); });
const ViewEntry<ChristmasAndNewYearView> s_snowEntry("ChristmasAndNewYearViewSnow",
                                                     [] { return ChristmasAndNewYearView::create(Christmas::Snow); });
const ViewEntry<ChristmasActTimerView> s_timerEntry(
    "ChristmasActTimerView",
    [] {
        // The dialog closes itself once its end time has passed, so this entry first moves the
        // start of the snowball fight into the future. This changes the shared controller, not a
        // copy.
        christmas()->phaseTimes["snowBallStartTime"] = now() + 100000;
        return ChristmasActTimerView::create(Christmas::SnowAnnounced);
    },
    true);

Node* createTab(int kind) {
    if (kind == Christmas::LoginData) return ChristmasLoginRDView::create();
    if (kind == Christmas::SnowData) return SnowBallActivityViewPopUp::create();
    return SocksExchangeView::create();
}
}

void showChristmasTab(Node* tab) {
    PopupBaseView* page = PopupBaseView::create();
    page->setContentSize(pageSize);
    CCBLoadFile("PageFrame", page);
    page->addChild(tab);
    popups()->openPage(page);
    page->setTitleName(lang(texts::christmasAndNewYear));
}

ChristmasAndNewYearView* ChristmasAndNewYearView::create(int phase) { return initialised(new ChristmasAndNewYearView, phase); }

bool ChristmasAndNewYearView::init(int phase) {
    if (!initWithLayout("ChristmasAndNewYearActView")) return false;
    stretchToWindow({m_mainNode});
    m_phase = phase;
    // No tab exists yet, so this only sets the buttons and `m_isOnDays`, which `addTab` uses
    // later. The page starts on the daily gifts unless there is a socks or snow phase.
    showTab(!isSocksPhase() && !isSnowPhase());
    fitButtonTitle(m_dailyRewardBtn, lang(texts::dailyGifts));
    if (isSocksPhase() || isSnowPhase()) fitButtonTitle(m_snowBallBtn, lang(isSocksPhase() ? texts::sockExchange : texts::snowballFight));
    // Delayed to the next frame, because this view is still being created here and is not open
    // yet. The dialog should appear above it.
    if (phase == Christmas::SnowAnnounced || phase == Christmas::Ending) scheduleOnce(&ChristmasAndNewYearView::showCountdown, 0);
    return true;
}

void ChristmasAndNewYearView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_mainNode, m_actNode, m_snowBallBtn, m_dailyRewardBtn);
    layout.selector("onClickSnowBallBtn", this, &ChristmasAndNewYearView::onClickSnowBallBtn);
    layout.selector("onClickDailyRewardBtn", this, &ChristmasAndNewYearView::onClickDailyRewardBtn);
}

// The announcement of the snowball fight still belongs to the socks phase, so the exchange stays
// available while the countdown runs.
bool ChristmasAndNewYearView::isSocksPhase() const { return m_phase == Christmas::Socks || m_phase == Christmas::SnowAnnounced; }

bool ChristmasAndNewYearView::isSnowPhase() const { return m_phase == Christmas::Snow || m_phase == Christmas::Ending; }

void ChristmasAndNewYearView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::christmasAndNewYear));
    // Observed before the server is asked, so that no answer can arrive unnoticed.
    news()->addObserver(this, &ChristmasAndNewYearView::onDataInit, "christmas.data.init");
    askServer();
}

void ChristmasAndNewYearView::askServer() {
    fetchTab(Christmas::LoginData);
    if (isSocksPhase()) fetchTab(Christmas::SocksData);
    if (isSnowPhase()) fetchTab(Christmas::SnowData);
}

void ChristmasAndNewYearView::fetchTab(int kind) {
    Christmas* event = christmas();
    const auto waiting = [this] { return Outcome().spinnerOver(m_mainNode); };
    // Each kind has its own sign of missing data, an empty list or a level of 0, and its own time
    // for a refresh. `snow.refreshTime` is divided by 1000 to match `now()`: 1500000 is reached
    // when `now()` is 1500.
    if (kind == Christmas::LoginData && (event->loginRewards.empty() || event->isNewDay()))
        event->startGetLogin14Day(waiting());
    else if (kind == Christmas::SocksData && (event->socksRows.empty() || now() >= event->socksRefreshTime))
        event->startGetExchangeData(0, waiting());
    else if (kind == Christmas::SnowData && (event->snow.level == 0 || now() >= event->snow.refreshTime / 1000))
        event->startGetSnowActData(1, waiting());
    else
        addTab(kind);
}

void ChristmasAndNewYearView::onDataInit(Object* kind) { addTab(static_cast<Integer*>(kind)->intValue()); }

void ChristmasAndNewYearView::addTab(int kind) {
    // Each kind gets one tab. A later notification for the same kind, after a refresh for example,
    // ends here and leaves the existing tab in place.
    Node* tab = m_tabs.count(kind) ? nullptr : createTab(kind);
    if (!tab) return;
    m_tabs[kind] = tab;
    tab->setPositionY(tabY);
    m_actNode->addChild(tab);
    // The data may arrive while the player is looking at the other tab, so the new tab takes its
    // visibility from the current choice.
    showTab(m_isOnDays);
}

void ChristmasAndNewYearView::openTab(bool days) {
    showTab(days);
    fetchTab(days ? Christmas::LoginData : isSocksPhase() ? Christmas::SocksData : Christmas::SnowData);
}

void ChristmasAndNewYearView::showTab(bool days) {
    m_isOnDays = days;
    m_dailyRewardBtn->setEnabled(!days);
    m_snowBallBtn->setEnabled(days);
    // With `days` false, the gifts are hidden (true == false) and the other kind is shown (false
    // == false). The button of the visible tab is disabled above, so it cannot be chosen again.
    for (const auto& [kind, tab] : m_tabs) tab->setVisible((kind == Christmas::LoginData) == days);
}

void ChristmasAndNewYearView::showCountdown(float) { popups()->addPopupView(ChristmasActTimerView::create(m_phase)); }

// The dialog with the countdown to the next phase

ChristmasActTimerView* ChristmasActTimerView::create(int phase) { return initialised(new ChristmasActTimerView, phase); }

bool ChristmasActTimerView::init(int phase) {
    if (!initWithLayout("CutDownView")) return false;
    onTapBeside(m_touchNode);
    m_titleLabel->setString(lang(texts::christmasAndNewYear));
    m_timeTitleLabel->setString(lang(texts::timeLeft, ""));
    const auto leadTo = [this](const char* textId, int time) {
        m_infoLabel->setString(lang(textId));
        m_endTime = time;
    };
    if (phase == Christmas::Announced) leadTo(texts::holidaysBeginSoon, christmas()->getStartTime());
    if (phase == Christmas::SnowAnnounced) leadTo(texts::snowballsAfterSocks, christmas()->getSnowTime());
    if (phase == Christmas::Ending) leadTo(texts::holidaysEndSoon, christmas()->getEndTime());
    // The dialog cannot close before it has opened, so if the time has already passed, `tick` closes it in the next frame.
    const bool passed = m_endTime < now();
    if (!passed) tick();
    schedule(&ChristmasActTimerView::tick, passed ? 0 : countdownInterval);
    return true;
}

void ChristmasActTimerView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_timeTitleLabel, m_timeLabel, m_infoLabel, m_touchNode);
    layout.selector("onCloseClick", this, &ChristmasActTimerView::onCloseClick);
}

void ChristmasActTimerView::tick(float) {
    // The end itself still counts as time left: with an end time of 1000, the label shows zero at
    // 1000, and the dialog closes at 1001. `init` uses the same comparison for `passed`.
    if (m_endTime < now()) return closeSelf();
    m_timeLabel->setString(CC_SECTOA(m_endTime - now()));
}

}
