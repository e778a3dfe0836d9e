/*
 * Lists the port's chests, which become available with time spent online and are opened in order.
 * The view gets its rows from the port controller and redraws them when a message arrives or when
 * `tick` sees that another chest can be reached. Each cell compares its level with the number of
 * claimed ones to decide whether its chest is opened, next or still to come. Opening a chest goes
 * through the controller.
 */
#include "Classes/view/popup/events/TimeExchangeView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/TipsView.h"
#include "engine/effect/Particles.h"

namespace game {

namespace {
constexpr float rowHeight = 190;

/// Opens a page that contains only the list of chests, directly below the title bar.
void showOnPage(Node* chests) {
    constexpr float titleBar = 90;
    const Size window = windowSize();
    PopupBaseView* page = PopupBaseView::create();
    page->setContentSize(window);
    // Positions count from the bottom: in a window 960 high, a list 700 high is placed at 170, so
    // that its top touches the title bar.
    chests->setPositionY(window.height - titleBar - chests->getContentSize().height);
    page->addChild(chests);
    popups()->openPage(page);
    page->setTitleName(lang("client.portsChests"));
}

const ViewEntry<TimeExchangeView> s_entry("TimeExchangeView", &TimeExchangeView::create, false, &showOnPage);

// Number of the last chest already opened, derived from the used time. The chest after it is the
// next one to open.
int claimedLevels() { return port()->getLvByTime(port()->usedTime); }
}

TimeExchangeView* TimeExchangeView::create() { return initialised(new TimeExchangeView); }

bool TimeExchangeView::init() {
    // The list must be loaded first, because it binds the label that is filled next.
    if (!initList("TimeExchangeView", Size(600, rowHeight))) return false;
    m_infoLabel->setString(lang(texts::chestsArriveAtPort));
    refresh();
    tick();
    return true;
}

void TimeExchangeView::bindLayout(LayoutBinder& layout) {
    LevelListView::bindLayout(layout);
    BIND_MEMBERS(layout, m_infoLabel);
    layout.selector("onClickTipBtn", this, &TimeExchangeView::onClickTipBtn);
}

void TimeExchangeView::onEnter() {
    LevelListView::onEnter();
    schedule(&TimeExchangeView::tick, 1);
    news()->addObserver(this, &TimeExchangeView::refresh, "port.time.exchange");
    news()->addObserver(this, &TimeExchangeView::askAgain, "msg_funbuild_open");
    // A negative minimum means that the rows do not all fit, and this offset shows the first row.
    // With -900 and two claimed chests, the list moves to -520, so the third is on top. The limit
    // of 0 stops at the last row.
    const float top = m_table->minContainerOffset().y;
    if (top < 0) m_table->setContentOffset({0, std::min(0.0f, top + claimedLevels() * rowHeight)});
}

void TimeExchangeView::onExit() {
    news()->removeAllObservers(this);
    LevelListView::onExit();
}

LevelCell* TimeExchangeView::createCell(int level) { return TimeExchangeCell::create(level); }

void TimeExchangeView::refresh(Object*) {
    // Remembered so that `tick` redraws the rows once per change and not every second.
    m_reachable = port()->getMaxRwdLv();
    showLevels(port()->exchangeRows.size());
}

void TimeExchangeView::askAgain(Object*) {
    // `tick` asks for a new day's list only while this flag is set, so clearing it prevents a
    // further request every second.
    m_isLive = false;
    port()->startGetExchangeData(1);
}

void TimeExchangeView::tick(float) {
    // Unlock the next chest even if the server has not sent the list again.
    if (port()->getMaxRwdLv() != m_reachable) refresh();
    if (m_isLive && port()->isNewDay()) askAgain();
}

void TimeExchangeView::onClickTipBtn(Object*, ControlEvent) {
    popups()->addPopupView(TipsView::create(lang(texts::timeOnlineUnlocksChests) + "\n" + lang(texts::openChestsInOrder) + "\n" +
                                            lang(texts::newChestsEachDay)));
}

// The row for one chest

TimeExchangeCell* TimeExchangeCell::create(int level) {
    return initialised(new TimeExchangeCell, "TimeExchangeCell", "msg.hide.rwddes.node", level);
}

void TimeExchangeCell::bindLayout(LayoutBinder& layout) {
    LevelCell::bindLayout(layout);
    BIND_MEMBERS(layout, m_timeLabel, m_chestNode, m_rwdBtn);
    layout.selector("onClickRwdBtn", this, &TimeExchangeCell::onClickRwdBtn);
}

void TimeExchangeCell::setData(int level) {
    m_level = level;
    // Steps are in minutes and online time in seconds. A step of 30 after 1500 seconds online
    // leaves 300; a negative result means that the time has already been reached.
    const int next = claimedLevels() + 1, left = port()->getStep(level) * 60 - port()->getOnlineTime();
    m_nameLabel->setString(lang(texts::numberedChest, CC_ITOA(level)));
    fitButtonTitle(m_rwdBtn, lang(texts::openChest));
    m_rwdBtn->setVisible(level == next);
    m_rwdBtn->setEnabled(port()->getMaxRwdLv() >= level);

    m_chestNode->removeAllChildren();
    // The next chest glows even while its time is still running, later ones only once theirs is
    // reached.
    if (level == next || (level > next && left <= 0))
        for (const char* glow : {"free_button_1", "free_button_2"}) m_chestNode->addChild(ParticleController::createParticle(glow));
    Sprite* chest = CCLoadSprite::createSprite(level < next ? "Items_baoxiang1.png" : "Items_baoxiang2.png");
    m_chestNode->addChild(CCCommonUtils::setSpriteMaxSize(chest, 120, true));
    if (level < next) {
        // A reused cell may still have a running countdown, which would overwrite the placeholder.
        Countdown::stop(m_timeLabel);
        m_timeLabel->setString("--:--:--");
    } else {
        Countdown::show(m_timeLabel, now() + std::max(0, left));
    }
    const auto row = port()->exchangeRows.find(level);
    // A level without a row passes null. With two chests claimed, the next is 3, and the last
    // argument is true from level 5 on.
    showRewards(row == port()->exchangeRows.end() ? nullptr : row->second.reward.get(), level > next + 1);
}

void TimeExchangeCell::onClickRwdBtn(Object*, ControlEvent) {
    // Checks the limit again at the tap, and sends nothing for a chest that is out of reach.
    if (port()->getMaxRwdLv() >= m_level) port()->startExchange(m_level, Outcome().disabling(m_rwdBtn));
}

}
