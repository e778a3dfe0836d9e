/*
 * Turns a chosen type and count into an order and shows the queue that results. A derived page
 * sets `m_kindId` and calls `showOrder`, and each change of the count runs `showCosts` again. The
 * timed order goes through a queue check and, if resources are short, a confirmation to
 * `startTraining`; the immediate one goes straight to the price check. Both end in `send`, which
 * sets `m_isAsking` and so blocks further orders until `onAnswer` clears it. While a job runs,
 * `update` redraws its progress, and the end of the job closes all popups.
 */
#include "Classes/view/popup/troops/ProductionView.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/request/troops.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/ConfirmDialogView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr Color3 shortColor{255, 0, 0};
constexpr float barWidth = 342, answerSeconds = 3;
constexpr int speedUpEvent = 2;
// Each of these messages leads to `onCityChanged`, because each can change the costs, the
// permitted count or the queue.
constexpr const char* cityChanges[] = {"city_resources_update", "armyNumChange", "msg_queue_add", "msg_update_army_data"};

/// Returns the player's highest building of this type. If there is none, only `type` and `open_arms` are set.
FunBuildInfo highestOf(int type) {
    // An id of 0 means that the player has no such building; then the types come from the
    // configuration, so the page can still list them.
    if (const int id = buildings()->getMaxLvBuildByType(type)) return buildings()->getFunbuildById(id);
    FunBuildInfo row;
    row.type = type;
    row.open_arms = CCCommonUtils::getPropById(CC_ITOA(type), "open_arms");
    return row;
}

// The message joins both values with a semicolon: building 7002 with `collects` gives "7002;1",
// and without it "7002;0".
void tellCity(int buildingId, bool collects) { post("msg_quick_troops", String::createWithFormat("%d;%d", buildingId, collects ? 1 : 0)); }
}

bool ProductionView::init(const std::string& layout, int buildingId, const Style& style) {
    if (!initWithLayout(layout)) return false;
    m_buildingId = buildingId;
    m_style = style;
    // A building id is its type times 1000 plus a remainder, so 7002 / 1000 gives type 7. A
    // negative id needs its own case, because −1 / 1000 is 0 in integer division and not a type.
    const std::string kinds = highestOf(buildingId < 0 ? FUN_BUILD_BARRACKS : buildingId / 1000).open_arms;
    m_kindIds = armies()->getCreateSoldierIds(kinds, makesTraps());
    // The controller lists the types the other way round, and `m_kindIds` must begin with the one
    // that is unlocked first.
    std::reverse(m_kindIds.begin(), m_kindIds.end());
    m_count = CountChooser::addTo(m_sliderNode, m_useEditNode, [this] { showCosts(); });
    m_cdBtnTxt->setString(lang(texts::speedUp));
    findJob();
    return true;
}

void ProductionView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_immediateBtn, m_trainBtn, m_resNode, m_sliderNode, m_useEditNode, m_ironNode, m_useWoodTxt, m_useFoodTxt,
                 m_useIronTxt, m_useStoneTxt, m_timeTxt, m_btnUseGoldTxt, m_costGoldIcon, m_costTimeIcon, m_trainTxt, m_immedTrainTxt,
                 m_cdBarNode, m_timeText, m_progrossBar, m_cdBtnTxt, m_cdGoldTxt);
    layout.selector("onImmediateBtnClick", this, &ProductionView::onImmediateBtnClick);
    layout.selector("onTrainBtnClick", this, &ProductionView::onTrainBtnClick);
    layout.selector("onAddClick", this, &ProductionView::onAddClick);
    layout.selector("onReduceClick", this, &ProductionView::onReduceClick);
    layout.selector("onClearCDClick", this, &ProductionView::onClearCDClick);
}

void ProductionView::onEnter() {
    PopupBaseView::onEnter();
    showBuildingTitle(this, buildings()->getMaxLvBuildByType(m_buildingId / 1000));
    for (const char* change : cityChanges) news()->addObserver(this, &ProductionView::onCityChanged, change);
    // The observers react to later changes only, so this call fills the page for the first time.
    onCityChanged();
    scheduleUpdate();
}

void ProductionView::onExit() {
    unscheduleUpdate();
    // A check that is still pending from `startTraining` must not open its dialog after the player
    // has left the page.
    unschedule(&ProductionView::checkAnswer);
    if (UIComponent::exists()) hud()->showResourceBar(false);
    PopupBaseView::onExit();
}

Node* ProductionView::getGuideNode(const std::string&) { return m_trainBtn->isEnabled() ? m_trainBtn.get() : nullptr; }

// The number to produce, and its costs

ArmyInfo* ProductionView::findKind(const std::string& id) const {
    return makesTraps() ? ArmyController::findTraps(id) : ArmyController::findSoldiers(id);
}

TrainingOrder ProductionView::order() const { return {*findKind(m_kindId), m_buildingId, m_style.rules}; }

void ProductionView::showOrder(bool keepsCount) {
    // The request for a suggestion survives calls with `keepsCount`. If a type is chosen while its
    // maximum is 0, the flag stays set; when a later update raises the maximum to 50, the
    // suggested count is selected once, and from then on updates keep the player's count.
    m_isSuggestionDue |= !keepsCount;
    // The new range is set before the suggested count, which has to be judged by the limits of the
    // current type.
    m_count->setRange(1, order().maximum());
    if (m_isSuggestionDue) m_count->setCount(order().suggested());
    m_isSuggestionDue &= order().maximum() < 1;
    showPrices(!hasJob());
    showCosts();
}

void ProductionView::showCosts() {
    // The count can change before a valid type is chosen, and `order` dereferences the type.
    if (!findKind(m_kindId)) return;
    const TrainingOrder order = this->order();
    const int count = m_count->getCount();
    const std::pair<ResourceType, CCLabelZD*> labels[] = {{ResourceType::Wood, m_useWoodTxt},
                                                          {ResourceType::Food, m_useFoodTxt},
                                                          {ResourceType::Iron, m_useIronTxt},
                                                          {ResourceType::Stone, m_useStoneTxt}};
    for (const auto& [resource, label] : labels) {
        if (!label) continue;
        label->setString(CC_ITOA_K(order.cost(resource, count)));
        // A shortage colours the cost but does not itself disable the buttons, because
        // `onTrainBtnClick` can offer gold for what is missing.
        label->setColor(order.missing(resource, count) > 0 ? shortColor : m_style.costColor);
    }
    m_timeTxt->setString(CCCommonUtils::timeLeftToCountDown(order.seconds(count)));
    m_btnUseGoldTxt->setString(CC_CMDITOA(order.goldAtOnce(count)));
    // Both buttons depend on the same three conditions. This line also enables them again after an
    // answer, so `m_isAsking` must be up to date before the call.
    setTrainEnable(!hasJob() && !m_isAsking && order.canBeGiven());
}

void ProductionView::showPrices(bool visible) {
    // The list names `Node*` explicitly because the members wrap different classes, from which no
    // common type could be deduced.
    for (Node* node : std::initializer_list<Node*>{m_costGoldIcon, m_costTimeIcon, m_btnUseGoldTxt, m_timeTxt}) node->setVisible(visible);
    constexpr float abovePrice = 17;
    // The captions move up by 17 to leave room for the price below them, and return to 0 when the
    // price is hidden.
    for (Node* caption : std::initializer_list<Node*>{m_immedTrainTxt, m_trainTxt}) caption->setPositionY(visible ? abovePrice : 0);
}

void ProductionView::setTrainEnable(bool enabled) {
    m_trainBtn->setEnabled(enabled);
    m_immediateBtn->setEnabled(enabled);
}

void ProductionView::onAddClick(Object*, ControlEvent) { m_count->choose(m_count->getCount() + 1); }

void ProductionView::onReduceClick(Object*, ControlEvent) { m_count->choose(m_count->getCount() - 1); }

void ProductionView::onCityChanged(Object*) {
    // While an order awaits its answer, a new queue may be its own result. It is not shown as a
    // job here, because `onAccepted` will close the page.
    if (!hasJob() && !m_isAsking) {
        findJob();
        if (hasJob()) showJob();
    }
    showKind(true);
}

// Sending an order

void ProductionView::onTrainBtnClick(Object*, ControlEvent) {
    // `isQueueTaken` comes last because it opens a dialog; the tests before it end the tap
    // silently.
    if (m_isAsking || !findKind(m_kindId) || isQueueTaken(texts::buildingBusyWithOrder)) return;
    if (order().isShort(m_count->getCount()))
        confirmShortfall();
    else
        startTraining(m_count->getCount(), 0);
}

bool ProductionView::isQueueTaken(const char* textId) {
    if (queues()->getQueueNumByType(queueType()) == 0) return false;
    // The dialog may be null, but the result is true all the same, so an occupied queue stops the
    // order with or without a message.
    if (YesNoDialog* dialog = YesNoDialog::show(lang(textId), Callback::create(this, &ProductionView::leave)))
        dialog->setYesButtonTitle(lang(texts::backToCity));
    return true;
}

void ProductionView::confirmShortfall() {
    const TrainingOrder order = this->order();
    // The count and the price are captured by value, so `startTraining` receives exactly what the
    // player saw in the dialog.
    const int count = m_count->getCount(), gold = order.goldForResources(count);
    ConfirmDialogView::Missing missing;
    missing.food = order.missing(ResourceType::Food, count);
    missing.wood = order.missing(ResourceType::Wood, count);
    missing.iron = order.missing(ResourceType::Iron, count);
    missing.stone = order.missing(ResourceType::Stone, count);
    popups()->addPopupView(ConfirmDialogView::create(missing.food, missing.wood, missing.iron, missing.stone, 0, gold, 0,
                                                     Callback::create([this, count, gold](Object*) { startTraining(count, gold); }, this),
                                                     makesTraps() ? lang(texts::choiceCostsMore) : "",
                                                     makesTraps() ? lang(texts::build) : ""));
}

void ProductionView::startTraining(int count, int agreedGold) {
    // The queue is checked again because another job may have started while the confirmation was
    // open.
    if (m_isAsking || isQueueTaken(m_style.noQueueAfterConfirming)) return;
    // While the confirmation was open, the page's count and the player's resources may have changed: set the count and calculate the price
    // again.
    m_count->choose(count);
    // The player never pays more than was agreed. With 30 gold agreed, a shortfall now worth 20
    // costs 20, and one now worth 45 still sends 30. Without a confirmation, `agreedGold` is 0 and
    // so is the result.
    const int gold = std::min(agreedGold, order().goldForResources(m_count->getCount()));
    if (!mayOrder(gold)) return;
    if (gold > 0) order().remember(m_count->getCount());
    // The timer starts before the order is sent, so `onAnswer` can cancel it however early the
    // answer comes.
    scheduleOnce(&ProductionView::checkAnswer, answerSeconds);
    send(gold, request::Finish::InTime);
}

bool ProductionView::hasJustOrdered() const { return DoubleTapGuard::isSecondHalf(m_lastOrderTime); }

void ProductionView::onImmediateBtnClick(Object*, ControlEvent) {
    if (m_isAsking || hasJustOrdered() || !findKind(m_kindId)) return;
    const int gold = order().goldAtOnce(m_count->getCount());
    if (!mayOrder(gold)) return;
    order().remember(m_count->getCount());
    send(gold, request::Finish::AtOnce);
}

// Reads the count from `m_count`, so callers must set it first. The test for room comes before
// `canBeGiven`, which refuses without a message.
bool ProductionView::mayOrder(int gold) {
    if (makesTraps() && m_count->getCount() > TrainingOrder::roomForTraps()) {
        CCCommonUtils::flyTextOnParent(lang(texts::tooManyTraps), this, Point(getContentSize().width / 2, getContentSize().height / 2),
                                       shortColor);
        return false;
    }
    if (!order().canBeGiven()) return false;
    return affords(gold);
}

void ProductionView::send(int gold, request::Finish finish) {
    m_isAsking = true;
    m_lastOrderTime = clock::now();
    // The type and the count are stored because the player can choose others before the answer
    // arrives.
    m_orderedKind = m_kindId;
    m_orderedCount = m_count->getCount();
    setTrainEnable(false);
    playSound("city_train");
    const FunBuildInfo highest = highestOf(m_buildingId / 1000);
    const request::Training training{m_buildingId, highest.type, highest.pos, text::toInt(m_kindId), m_orderedCount, gold};
    // `onAnswer` is registered for success and for failure, so a refused order unblocks the page
    // too. The last handler depends on the button: a timed order closes the page, an immediate one
    // leaves it open.
    const Outcome waiting =
        Outcome(this)
            .blocking(finish == request::Finish::InTime ? m_trainBtn : m_immediateBtn)
            .granted(&ProductionView::onAnswer)
            .failed(&ProductionView::onAnswer)
            .granted(finish == request::Finish::InTime ? &ProductionView::onAccepted : &ProductionView::onTrainedAtOnce);
    (makesTraps() ? request::buildTraps : request::trainSoldiers)(training, finish, waiting);
}

// Handling the server's answer to an order

void ProductionView::onAnswer() {
    // The flag is cleared before `showCosts`, which would otherwise leave the buttons disabled.
    m_isAsking = false;
    unschedule(&ProductionView::checkAnswer);
    // A late answer also removes the dialog that reported the missing one.
    if (m_noAnswer) popups()->removePopupView(m_noAnswer);
    showCosts();
}

void ProductionView::onAccepted() {
    if (ArmyInfo* kind = findKind(m_orderedKind)) kind->train = m_orderedCount;
    leave();
    tellCity(m_buildingId, false);
}

void ProductionView::onTrainedAtOnce() {
    post("guide_index_change", String::create("SO_train"));
    if (ArmyInfo* kind = findKind(m_orderedKind)) kind->train = m_orderedCount;
    tellCity(m_buildingId, true);
}

void ProductionView::askServer() {
    // If the connection was lost before the answer to a purchase, the finished batch still waits in the building and blocks its queue.
    if (!hasJob() && queues()->getCanRecQidByType(queueType()) != QueueController::none) tellCity(m_buildingId, true);
}

void ProductionView::checkAnswer(float) {
    // The dialog only informs the player. `m_isAsking` stays set, so no second order can go out
    // while the first may still succeed.
    if (!m_isAsking) return;
    m_noAnswer = YesNoDialog::showVariableTitle(lang(texts::serverNotResponding), nullptr, lang(texts::ok));
}

void ProductionView::leave() {
    // If another popup covers this page, going back would close that one instead, so the page then
    // closes just itself. If it is no longer running, there is nothing to close.
    if (popups()->getCurrentPopupView() == this)
        popups()->goBackPopupView();
    else if (isRunning())
        closeSelf();
}

// Showing the running job

int ProductionView::queueType() const { return CCCommonUtils::getQueueTypeByBuildType(m_buildingId / 1000); }

std::string ProductionView::kindOfJob() const {
    const QueueInfo* queue = QueueController::find(m_queueId);
    return queue ? CC_ITOA(QueueController::getItemId(queue->key)) : "";
}

void ProductionView::findJob() {
    // The id is stored before `showProgress` reads it. A queue whose time is up counts as no job,
    // and the id is then reset.
    m_queueId = queues()->getMinTimeQidByType(queueType(), "");
    if (!showProgress()) m_queueId = QueueController::none;
    m_cdBarNode->setVisible(hasJob());
    m_resNode->setVisible(!hasJob());
    // Prices and buttons stay off here in both cases; `showOrder` turns them on again if there is
    // no job.
    showPrices(false);
    setTrainEnable(false);
}

bool ProductionView::showProgress() {
    QueueInfo* queue = QueueController::find(m_queueId);
    if (!queue || queue->updateTime <= now()) return false;
    // A job without a start time is counted from now, so its bar begins empty.
    if (queue->startTime == 0) queue->startTime = now();
    // The total is at least the time left, which is above 0 here, so the bar never gets a negative
    // width or a division by zero. With start 900, end 1000 and now 925, 75 of 100 seconds are
    // left and the bar is 342 × 25 / 100 = 85.5 wide.
    const int left = queue->updateTime - now(), total = std::max(left, queue->updateTime - queue->startTime);
    // The price is kept so that `onClearCDClick` charges the amount on display.
    m_clearPrice = CCCommonUtils::getGoldByTime(left, TrainingOrder::priceKind(m_style.rules));
    m_cdGoldTxt->setString(CC_CMDITOA(m_clearPrice));
    m_timeText->setString(CC_SECTOA(left));
    m_progrossBar->setContentSize(barWidth * (total - left) / total, m_progrossBar->getContentSize().height);
    return true;
}

void ProductionView::update(float) {
    if (hasJob() && !showProgress()) endJob();
}

void ProductionView::endJob() {
    // Resetting the id first keeps `update` from ending the same job twice.
    m_queueId = QueueController::none;
    popups()->removeAllPopupView();
}

void ProductionView::onClearCDClick(Object*, ControlEvent) {
    if (!hasJob()) return;
    if (!affords(m_clearPrice)) return;
    // The queue must be sped up before `endJob`, which clears `m_queueId`.
    queues()->speedUpForGold(m_queueId, m_clearPrice, speedUpEvent);
    endJob();
}

}
