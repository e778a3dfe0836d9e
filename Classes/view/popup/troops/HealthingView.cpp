/*
 * Counts down a healing job in the hospital and offers to finish it at once for gold. init picks
 * the healing queue by id and fills the fixed texts, then onEnter starts a timer that runs
 * updateInfo until the job has ended and the popup removes itself. updateInfo is the one place
 * that looks the job up, and it stores the price in m_price for onInstantClick to use.
 */
#include "Classes/view/popup/troops/HealthingView.h"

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
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/prices.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int speedUpEvent = 3;

const ViewEntry<HealthingView> s_entry("HealthingView",
                                       [] { return HealthingView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_HOSPITAL)); });
}

HealthingView* HealthingView::create(int buildingId) { return initialised(new HealthingView, buildingId); }

bool HealthingView::init(int buildingId) {
    if (!initWithLayout("HealthingView")) return false;
    m_buildingId = buildingId;
    m_queueId = queues()->getMinTimeQidByType(QUEUE_HEALING, "");
    stretchToWindow({}, {m_btnNode});
    m_mainNode->setPositionY(m_mainNode->getPositionY() - getExtendHeight() / 2);
    m_msgLabel->setString(lang(texts::troopsInGoodHands));
    m_btnMsgLabel->setString(lang(texts::speedUp));
    // Fills the bar, time and price before the popup is shown, because the timer starts only in
    // onEnter.
    updateInfo();
    return true;
}

void HealthingView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_mainNode, m_btnNode, m_timeBar, m_msgLabel, m_btnMsgLabel, m_inBtnGoldNum, m_timeLabel);
    layout.selector("onInstantClick", this, &HealthingView::onInstantClick);
}

void HealthingView::onEnter() {
    PopupBaseView::onEnter();
    const FunBuildInfo& hospital = buildings()->getFunbuildById(m_buildingId);
    setTitleName(lang(hospital.name) + " " + levelTitle(hospital));
    schedule(&HealthingView::onEnterFrame, countdownInterval);
}

void HealthingView::onExit() {
    unschedule(&HealthingView::onEnterFrame);
    PopupBaseView::onExit();
}

bool HealthingView::updateInfo() {
    // Looked up again by id on each call, so a job that has disappeared simply counts as 0 seconds
    // left.
    const QueueInfo* queue = QueueController::find(m_queueId);
    const int left = queue ? std::max(0, queue->updateTime - now()) : 0;
    const int total = queue ? queue->updateTime - queue->startTime : 0;
    // The bar grows as the job proceeds: with 25 of 100 seconds left its scale is 1 - 25/100 =
    // 0.75. The 1 in the maximum prevents a division by zero when there is no job, and including
    // left keeps the scale from going below 0.
    m_timeBar->setScaleX(1 - static_cast<float>(left) / std::max({1, left, total}));
    m_timeLabel->setString(CC_SECTOA(left));
    m_price = CCCommonUtils::getGoldByTime(left, rules::Waiting::Healing);
    m_inBtnGoldNum->setString(CC_CMDITOA(m_price));
    return left > 0;
}

void HealthingView::onEnterFrame(float) {
    if (!updateInfo()) popups()->removePopupView(this);
}

void HealthingView::onInstantClick(Object*, ControlEvent) {
    if (!affords(m_price)) return;
    // updateInfo refreshes m_price and tells whether the job still runs, so no gold is spent on a
    // job that ended since the last tick. The popup closes in both cases.
    if (updateInfo()) queues()->speedUpForGold(m_queueId, m_price, speedUpEvent);
    popups()->removePopupView(this);
}

}
