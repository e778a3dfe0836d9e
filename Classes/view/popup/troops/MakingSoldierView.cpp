/*
 * Shows a batch in production with its picture, a progress bar and a button that finishes it for
 * gold. init takes the queue's id and length from the QueueInfo, and everything later finds the
 * queue again by that id through secondsLeft. A timer redraws the display and closes the view when
 * no time is left. Both that path and the button end in closeHandle, which decides what the player
 * sees next.
 */
#include "Classes/view/popup/troops/MakingSoldierView.h"

#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/rules/prices.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/troops/ProductionSoldiersView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int spotlight = 5, speedUpEvent = 2;
constexpr float barWidth = 436, barHeight = 14;
constexpr Point soldierPlace{0, 168}, siegePlace{-60, 130}, trapPlace{0, 93}, firePlace{0, 65};

const ViewEntry<MakingSoldierView> s_entry("MakingSoldierView", [] {
    QueueInfo* queue = QueueController::find(queues()->getMinTimeQidByType(QUEUE_INFANTRY, ""));
    const std::string kindId = queue ? std::to_string(QueueController::getItemId(queue->key)) : "";
    return MakingSoldierView::create(kindId, queue, buildings()->getMaxLvBuildByType(FUN_BUILD_BARRACKS));
});
}

MakingSoldierView* MakingSoldierView::create(const std::string& kindId, QueueInfo* queue, int buildingId) {
    return initialised(new MakingSoldierView, kindId, queue, buildingId);
}

bool MakingSoldierView::init(const std::string& kindId, QueueInfo* queue, int buildingId) {
    // A building id holds its type in the digits above the last three, so an id such as 415003
    // would be of type 415. The wall's ids are looked up among the traps and the others among the
    // soldiers.
    const ArmyInfo* kind = buildingId / 1000 == FUN_BUILD_WALL ? ArmyController::findTraps(kindId) : ArmyController::findSoldiers(kindId);
    // These checks come before the layout is loaded and before queue and kind are used below. A
    // missing queue, an unknown kind or a zero finishTime makes init fail.
    if (!queue || !kind || !kind->finishTime) return false;
    if (!ArcPopupBaseView::init(spotlight) || !CCBLoadFile("MakingSoldierView", this, this)) return false;
    m_queueId = queue->qid;
    m_buildingId = buildingId;
    // At least 1, because showTime divides by it.
    m_total = std::max(1, queue->updateTime - queue->startTime);
    m_btnLabel->setString(lang(texts::speedUp));
    m_desLabel->setString(kind->getDesc());
    addPicture(*kind);
    showTime();
    schedule(&MakingSoldierView::updateTime, countdownInterval);
    return true;
}

void MakingSoldierView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_killCDBtn, m_soldierNode, m_soldierBg, m_timeProgress, m_desLabel, m_timeTxt, m_btnLabel, m_inBtnGoldNum);
    layout.selector("killCDClick", this, &MakingSoldierView::killCDClick);
}

// Three cases share one node: siege engines hide the background and have their own place, other
// army units stand at soldierPlace, and traps get a lower place plus a fire effect.
void MakingSoldierView::addPicture(const ArmyInfo& kind) {
    const bool isSiege = m_buildingId / 1000 == FUN_BUILD_SIEGE_YARD;
    Sprite* picture = CCLoadSprite::createSprite(kind.getBodyIcon());
    picture->setPosition(isSiege ? siegePlace : kind.isArmy ? soldierPlace : trapPlace);
    m_soldierNode->addChild(picture);
    m_soldierBg->setVisible(!isSiege);
    if (!kind.isArmy) addTrapFire(m_soldierNode, firePlace);
}

int MakingSoldierView::getGoldByTime(int seconds) {
    // Reads the price constants by number, so 1 looks up "k1", and cuts off the fraction: 2.9
    // becomes 2.
    const auto constant = [](int number) { return std::trunc(data()->goldByTimeParams["k" + std::to_string(number)]); };
    return rules::goldForTime(seconds, rules::Waiting::OtherWaiting, constant);
}

int MakingSoldierView::secondsLeft() const {
    const QueueInfo* queue = QueueController::find(m_queueId);
    // A queue that no longer exists gives 0, which updateTime treats as finished.
    return queue ? std::max(0, static_cast<int>(queue->updateTime - queue->getTime())) : 0;
}

void MakingSoldierView::showTime() {
    const int left = secondsLeft();
    // With 50 of 200 seconds left the width is (1 - 0.25) * 436 = 327. The limit of 1.0 keeps the
    // width from becoming negative if more time is left than m_total.
    m_timeProgress->setContentSize((1 - std::min(1.0f, static_cast<float>(left) / m_total)) * barWidth, barHeight);
    m_inBtnGoldNum->setString(CC_CMDITOA(getGoldByTime(left)));
    m_timeTxt->setString(CC_SECTOA(left));
    m_killCDBtn->setEnabled(left >= 1);
}

void MakingSoldierView::updateTime(float) {
    showTime();
    if (secondsLeft() < 1) closeHandle();
}

void MakingSoldierView::killCDClick(Object*, ControlEvent) {
    // The price is worked out again at the moment of the click, so it may be lower than the one
    // last drawn.
    queues()->speedUpForGold(m_queueId, getGoldByTime(secondsLeft()), speedUpEvent);
    closeHandle();
}

void MakingSoldierView::closeHandle() {
    // Stops the timer first, so that updateTime cannot close the view a second time.
    unschedule(&MakingSoldierView::updateTime);
    // Must be read before going back. With no earlier view to return to, the player gets the
    // production page of the same building instead.
    const bool isAlone = popups()->getGoBackViewCount() == 0;
    popups()->goBackPopupView();
    if (isAlone) popups()->openPage(ProductionSoldiersView::create(m_buildingId));
}

}
