/*
 * Shows the badge above a building: a progress bar for a running job, or a button to finish free
 * of charge, ask for help, or collect a result or resources. init decides from the building's
 * state and type what the badge follows and keeps this in m_queueType and m_qid. A timer then
 * calls onEnterFrame, which updates either the output of a collector or the job. The visibility of
 * the four button nodes is itself the state: shownOffer reads it, and both direct taps and
 * ClickState act on it. Hiding m_upNode stops the job's updates.
 */
#include "Classes/scene/cropscene/buildings/FunBuildState.h"

#include <set>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/request/city.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/isField.h"

namespace game {

namespace {
constexpr float barLength = 230, shortestBar = 15;
constexpr int touchPriority = 1;
constexpr int buttonPriority = 5;  // a ring's buttons are in front of the badges and receive touches first
// The wobble has its own tag, so that it can be stopped without touching other actions of the same
// node.
constexpr int wobbleTag = 7121;

/// Returns whether the tutorial is at a step that hides the button for finishing a job free of charge. The present table has none.
bool isFreeHeldBack() {
    static const std::set<std::string> steps{"3071300", "3071400", "3072200", "3072300", "3072700", "3072800", "3074700", "3074800"};
    return steps.count(guide()->getCurrentId()) > 0;
}

/// At one step of the tutorial, which the present table lacks, lets the camera follow collected soldiers to the parade ground.
void followFirstSoldiers() {
    ImperialScene* city = ImperialScene::current();
    if (!city || guide()->getCurrentId() != "3074000") return;
    city->setUnMoveScence(false);
    city->onMoveToPos(390, 600, ImperialScene::FocusCentre, 7, 0.8f, true);
}

/// Pictures of a building's badge: `work` while the building is at work, `ready` when the result can be collected.
struct Signs {
    const char *work, *ready;
};
const std::map<int, Signs> s_signs{{FUN_BUILD_COLLEGE, {"build_icon_biaozhi_reserch.png", "button_training.png"}},
                                   {FUN_BUILD_HOSPITAL, {"build_icon_biaozhi_hospital.png", "button_training.png"}},
                                   {FUN_BUILD_WALL, {"build_icon_biaozhi_trap.png", "button_trap.png"}},
                                   {FUN_BUILD_BARRACKS, {"build_icon_biaozhi_bubing.png", "button_training.png"}},
                                   {FUN_BUILD_STABLE, {"build_icon_biaozhi_qibing.png", "button_training.png"}},
                                   {FUN_BUILD_ARCHERY_RANGE, {"build_icon_biaozhi_huoqiangbing.png", "button_training.png"}},
                                   {FUN_BUILD_SIEGE_YARD, {"build_icon_biaozhi_paobing.png", "button_training.png"}},
                                   {FUN_BUILD_FORGE, {"icon_forging02.png", "icon_equip.png"}},
                                   {FUN_BUILD_WORKSHOP, {"icon_chilun.png", "icon_chilun.png"}}};

/// Returns the picture of the item that the workshop finishes first, or `otherwise` if there is none.
std::string brewedPicture(const char* otherwise) {
    const QueueInfo* job = QueueController::find(queues()->getMinTimeQidByType(QUEUE_WORKSHOP, ""));
    const std::string picture = job ? CCCommonUtils::getIcon(std::to_string(QueueController::getItemId(job->key))) : "";
    // The fallback is also used if the item's picture is not among the loaded sprite frames.
    return CCLoadSprite::getSF(picture) ? picture : otherwise;
}

bool isHelpAsked() { return data()->playerInfo.allianceInfo->helpCount > 0; }

void fill(Node* place, const std::string& picture, float size) {
    // A place that is null is skipped. Otherwise the old picture is removed first, so filling
    // twice does not stack two pictures.
    if (!place) return;
    place->removeAllChildren();
    place->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), size, true));
}
}

FunBuildState* FunBuildState::create(int buildingId, Size size, Point position) {
    return initialised(new FunBuildState, buildingId, size, position);
}

// Fails if there is nothing to show. A building that is being built, upgraded or demolished
// follows that job, even if it is a field. A field in its normal state has no queue. Other
// buildings need work in progress, except the embassy, whose badge also offers help to allies.
bool FunBuildState::init(int buildingId, Size size, Point position) {
    m_id = buildingId;
    const FunBuildInfo* building = info();
    if (!building) return false;
    m_qid = QueueController::none;
    if (building->state != BUILD_STATE_NORMAL) {
        m_queueType = QUEUE_BUILDING;
        m_qid = queues()->getQueueQidByKey(std::to_string(m_id));
    } else if (!isField(type())) {
        m_queueType = CCCommonUtils::getQueueTypeByBuildType(type());
        // If several jobs of this type run at once, the badge follows the one that ends first.
        if (m_queueType > 0) m_qid = queues()->getMinTimeQidByType(m_queueType, "");
        if (!queue() && type() != FUN_BUILD_EMBASSY) return false;
        // A type without a queue is stored as 0, so a result of -1, for example, does not remain
        // in m_queueType.
        m_queueType = std::max(m_queueType, 0);
    }
    // The layout must be loaded before the calls below, because they use the nodes that it binds.
    // They also read m_id and m_queueType, which are therefore set earlier.
    if (!CCBLoadFile("BuildStateViewNew", this, this)) return false;
    setPosition(position.x + size.width / 2, position.y);
    place(size);
    fillIcons();
    if (isCollector()) onPlayCanRec(m_getNode);
    // Fill in the time and the bar now, not at the timer's first tick. The check for help follows,
    // because it gives way to a free button that this update may have shown.
    onEnterFrame(0);
    onCheckAllianceHelp();
    return true;
}

void FunBuildState::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_upNode, m_timeLabel, m_bar, m_bar2, m_msgNode, m_msgLabel, m_iconNode, m_freeNode, m_freeBtn, m_freeLabel,
                 m_freeTouchNode, m_helpNode, m_helpBtn, m_helpIconNode, m_helpLabel, m_recNode, m_recBtn, m_recIcon, m_getNode, m_getBtn,
                 m_getIconNode);
    layout.selector("onFreeBtnClick", this, &FunBuildState::onFreeBtnClick);
    layout.selector("onRecBtnClick", this, &FunBuildState::onRecBtnClick);
    layout.selector("onHelpBtnClick", this, &FunBuildState::onHelpBtnClick);
    layout.selector("onGetBtnClick", this, &FunBuildState::onGetBtnClick);
}

void FunBuildState::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &FunBuildState::onCheckTime, "msg_check_time");
    schedule(&FunBuildState::onEnterFrame, countdownInterval);
    // Only collectors listen for touches and for swipes that began on another badge.
    if (!isCollector()) return;
    news()->addObserver(this, &FunBuildState::onResGetAction, "msg_res_get_action");
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
}

// Undoes onEnter. The messages, the timer and the touches would otherwise still call a badge that
// has left the scene.
void FunBuildState::onExit() {
    news()->removeAllObservers(this);
    unschedule(&FunBuildState::onEnterFrame);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    CCAniNode::onExit();
}

// Position, pictures and text of the badge

void FunBuildState::place(Size size) {
    constexpr float belowTheHud = 100;
    // The top of the castle is close to the HUD, so its badge is lower.
    const float top = size.height, ofJob = top - (type() == FUN_BUILD_CASTLE ? belowTheHud : 0);
    // For a castle with a height of 400, ofJob is 300: the bar is at 308, the raised buttons at
    // 326 and the other two at 400. Another building of this height has them at 408, 426 and 400.
    m_upNode->setPosition(0, ofJob + 8);
    m_upNode->setVisible(!isCollector());
    for (Node* button : {m_freeNode.get(), m_helpNode.get(), m_recNode.get(), m_getNode.get()}) {
        // The buttons for finishing a job free of charge and for help are above the progress bar.
        const bool isRaised = button == m_freeNode || button == m_helpNode;
        button->setPosition(0, isRaised ? ofJob + 26 : top);
        // A collector starts with its button visible. The other buttons wait for the updates to
        // show them.
        button->setVisible(button == m_getNode && isCollector());
    }
    for (Button* button : {m_freeBtn.get(), m_helpBtn.get(), m_recBtn.get(), m_getBtn.get()}) button->setTouchPriority(buttonPriority);
    m_freeLabel->setString(lang(texts::free));
}

void FunBuildState::fillIcons() {
    // The resource's picture is set whatever the badge follows now.
    if (const auto product = productOf(type())) fill(m_getIconNode, CCCommonUtils::getResourceIconByType(static_cast<int>(*product)), 52);
    const bool isBuilding = m_queueType == QUEUE_BUILDING;
    m_msgNode->setVisible(!isBuilding);
    if (isBuilding) {
        const bool takesHammer = info()->isBeingBuilt() || info()->state == BUILD_STATE_DESTROY;
        fill(m_iconNode, takesHammer ? "build_icon_biaozhi_build.png" : "build_icon_biaozhi_upgrade.png", 34);
    } else if (const auto signs = s_signs.find(type()); signs != s_signs.end()) {
        fill(m_iconNode, signs->second.work, 34);
        // The picture for collecting is prepared here, while its button is still hidden;
        // onShowRecState only makes it visible. The workshop shows the brewed item itself.
        fill(m_recIcon, type() == FUN_BUILD_WORKSHOP ? brewedPicture(signs->second.ready) : signs->second.ready, 56);
        m_msgLabel->setString(productText());
        m_msgNode->setVisible(!m_msgLabel->getString().empty());
    }
}

/// Returns the name of what is produced. For soldiers and traps, adds the amount, such as "Swordsman   200".
std::string FunBuildState::productText() const {
    if (type() == FUN_BUILD_HOSPITAL) return lang(texts::healing);
    const std::string product = std::to_string(QueueController::getItemId(queue() ? queue()->key : ""));
    const std::string name = CCCommonUtils::getNameById(product);
    // Queue types between these two are soldiers and traps, which are counted. Work outside the
    // range, such as research, has only a name. The test relies on the order of the type numbers.
    if (m_queueType < QUEUE_INFANTRY || m_queueType > QUEUE_TRAPS) return name;
    const auto& kinds = m_queueType == QUEUE_TRAPS ? data()->fortList : data()->armyList;
    const auto kind = kinds.find(product);
    // A product that is missing from its list is shown with the amount 0.
    return name + "   " + CC_CMDITOA(kind == kinds.end() ? 0 : kind->second.train);
}

// Lets one button wobble and stops the others; null stops all four.
void FunBuildState::onPlayCanRec(Node* button) {
    for (Node* each : {m_freeNode.get(), m_helpNode.get(), m_recNode.get(), m_getNode.get()}) {
        each->stopActionByTag(wobbleTag);
        // An action that is stopped in mid-swing leaves the node tilted, and the next wobble would
        // start from there.
        each->setRotation(0);
    }
    if (!button) return;
    std::vector<Action*> swings;
    // The turns are relative and add up to 0, so the button passes 15, -15, 7 and -7 degrees and
    // ends upright. With another sum it would tilt further at each repeat. The swing lasts 0.5 s,
    // then it rests for 5 s.
    for (float degrees : {15, -30, 22, -14, 7}) swings.push_back(RotateBy::create(0.1f, degrees));
    swings.push_back(DelayTime::create(5));
    Action* wobble = RepeatForever::create(Sequence::createWithList(swings));
    wobble->setTag(wobbleTag);
    button->runAction(wobble);
}

// Updates of the remaining time and of the buttons

const FunBuildInfo* FunBuildState::info() const { return findBuilding(m_id); }

const QueueInfo* FunBuildState::queue() const { return QueueController::find(m_qid); }

void FunBuildState::onEnterFrame(float) {
    if (!info()) return;
    if (isCollector())
        updateOutput();
    else if (m_upNode->isVisible())
        updateJob();
}

void FunBuildState::updateOutput() {
    // The button stays away while the finger that began a swipe on this badge is still down, so it
    // cannot collect here twice. It also waits for the outcome of a request that is under way.
    if (m_getNode->isVisible() || !m_isTouchEnded || m_isCollecting || !buildings()->canShowOutPut(m_id)) return;
    m_getNode->setVisible(true);
    onPlayCanRec(m_getNode);
}

void FunBuildState::updateJob() {
    const FunBuildInfo& building = *info();
    const QueueInfo* queue = this->queue();
    // Work in the building ends with its queue, for example when it is finished for gold. A
    // construction may go on without a queue, because its times are also in the building. After
    // this check, a null queue is possible only for a construction.
    if (!queue && m_queueType != QUEUE_BUILDING) {
        m_upNode->setVisible(false);
        return;
    }
    const double now = data()->getWorldTime();
    const double end = m_queueType == QUEUE_BUILDING ? building.updateTime : queue->updateTime;
    const double whole = building.state == BUILD_STATE_DESTROY ? building.destroy_time : building.time;
    // The start in the queue gives the real length of the job; otherwise the planned time is used.
    // The lower limit of 1 prevents a division by zero.
    const double total = std::max(1.0, queue && queue->startTime > 0 ? end - queue->startTime : whole);
    const int remaining = std::max(0, static_cast<int>(end - now));
    m_timeLabel->setString(CC_SECTOA(remaining));
    // A job from 1000 to 1120 has 90 of 120 seconds left at 1030, so `done` is 0.25 and the bar is
    // 57.5 wide. The limit of 1.0 keeps `done` from going below 0 if more time is left than the
    // total. Below about 6.5 percent the bar keeps its shortest width of 15.
    const float done = static_cast<float>(1 - std::min(remaining / total, 1.0));
    for (NineSlice* bar : {m_bar.get(), m_bar2.get()})
        bar->setContentSize(std::max(shortestBar, done * barLength), bar->getContentSize().height);

    const bool isOffered = m_queueType == QUEUE_BUILDING && building.hasFreeEnd();
    const bool isFree = isOffered && remaining > 0 && rules::endsForFree(remaining, data()->buildingFreeTime);
    // showFree and hideFree are called only on a change, so the particles are not created again at
    // each tick.
    if (isFree && !m_freeNode->isVisible() && !isFreeHeldBack()) showFree();
    if (!isFree && m_freeNode->isVisible()) hideFree();
    const bool mayAsk = queue && queue->canHelp && data()->playerInfo.isInAlliance();
    // The request for help disappears as soon as it is no longer possible, for example when the
    // player leaves the alliance.
    if (queue && m_helpNode->isVisible() && !mayAsk) doHideBtn(HelpOffer);
    // Show the help button again if the server has refused the player's first request for help.
    if (mayAsk) onCheckAllianceHelp();
    // This is the last step, because endJob hides buttons that the steps above may just have
    // shown.
    if (remaining < 1) endJob();
}

void FunBuildState::showFree() {
    m_bar->setVisible(false);
    // Remove the particles of an earlier offer, because hideFree only hides them.
    m_freeTouchNode->removeAllChildren();
    for (int i = 1; i <= 3; ++i) m_freeTouchNode->addChild(ParticleController::createParticle("free_button_" + std::to_string(i)));
    m_freeNode->setVisible(true);
    // A free finish is better than help, so it takes the place of that button.
    m_helpNode->setVisible(false);
    onPlayCanRec(nullptr);
}

void FunBuildState::hideFree() {
    m_bar->setVisible(true);
    doHideBtn(FreeOffer);
}

void FunBuildState::endJob() {
    m_upNode->setVisible(false);
    m_freeNode->setVisible(false);
    m_helpNode->setVisible(false);
    // A construction leaves nothing to collect. At the embassy, the button for helping allies may
    // now appear if the queue has gone.
    if (m_queueType == QUEUE_BUILDING) return onCheckAllianceHelp();
    // Research and healing have no result to collect, so they need no button.
    if (m_queueType == QUEUE_RESEARCH || m_queueType == QUEUE_HEALING) return;
    onShowRecState();
    if (ImperialScene* city = ImperialScene::current(); city && type() == FUN_BUILD_STABLE) city->setUnMoveScence(false);
    notifyTutorial("BU_%d_cd", type());
}

void FunBuildState::onCheckTime(Object* buildingId) {
    const auto* id = dynamic_cast<Integer*>(buildingId);
    // The message reaches every badge, so each one compares the building's number. The queue is
    // looked up again, because the number from init may no longer be right, and the new time is
    // shown at once.
    if (!id || id->getValue() != m_id || m_queueType != QUEUE_BUILDING) return;
    m_qid = queues()->getQueueQidByKey(std::to_string(m_id));
    onEnterFrame(0);
}

void FunBuildState::onShowRecState() {
    if (m_queueType == QUEUE_BUILDING) return;
    m_upNode->setVisible(false);
    m_recNode->setVisible(true);
    onPlayCanRec(m_recNode);
}

void FunBuildState::onCheckAllianceHelp() {
    // Finishing free of charge and collecting come before help.
    if (m_freeNode->isVisible() || m_recNode->isVisible() || isCollector()) return;
    const QueueInfo* queue = this->queue();
    const bool isHelpable = m_queueType == QUEUE_BUILDING || m_queueType == QUEUE_RESEARCH || m_queueType == QUEUE_FORGE;
    const bool mayAsk = queue && queue->canHelp && isHelpable && info()->state != BUILD_STATE_DESTROY && data()->playerInfo.isInAlliance();
    // The same button has two uses: asking allies to help with a job here, or, at an embassy
    // without a queue, helping them. One needs a queue and the other needs none, so both cannot
    // apply at once.
    const bool isAsked = !queue && type() == FUN_BUILD_EMBASSY && isHelpAsked();
    // An embassy without a queue may have a badge only for its help button; the bar is then hidden
    // unless the building itself has a job.
    if (!queue && type() == FUN_BUILD_EMBASSY) m_upNode->setVisible(info()->state != BUILD_STATE_NORMAL);
    if (mayAsk || isAsked) showHelp(lang(mayAsk ? "client.callForHelp" : texts::helpAlly));
}

void FunBuildState::showHelp(const std::string& word) {
    // The word is set even if the button is already visible, because its use may have changed. The
    // picture and the wobble are left alone, since updateJob comes here at each tick and would
    // restart the wobble before it could finish.
    m_helpLabel->setString(word);
    if (m_helpNode->isVisible()) return;
    fill(m_helpIconNode, "button_bg03_help.png", 56);
    m_helpNode->setVisible(true);
    onPlayCanRec(m_helpNode);
}

// Taps on the badge's buttons

FunBuildState::Offer FunBuildState::shownOffer() const {
    // The order sets the priority if more than one node is visible.
    return m_freeNode->isVisible()   ? FreeOffer
           : m_recNode->isVisible()  ? TroopsOffer
           : m_helpNode->isVisible() ? HelpOffer
           : m_getNode->isVisible()  ? OutputOffer
                                     : NoOffer;
}

// Does the same as a tap on the button that is now shown, for callers that have no button event.
// The handlers ignore their arguments, so the badge can pass itself as the sender.
void FunBuildState::ClickState() {
    switch (shownOffer()) {
        case FreeOffer: return onFreeBtnClick(this, ControlEventTouchUpInside);
        case TroopsOffer: return autoClickRecBtn();
        case HelpOffer: return onHelpBtnClick(this, ControlEventTouchUpInside);
        case OutputOffer: return collect();
        case NoOffer: return;
    }
}

void FunBuildState::doHideBtn(Offer offer) {
    // The index is the value of the offer, so the order here must match the enumeration. The null
    // at the start makes NoOffer do nothing.
    Node* const buttons[] = {nullptr, m_freeNode, m_recNode, m_helpNode, m_getNode};
    if (!buttons[offer]) return;
    buttons[offer]->setVisible(false);
    onPlayCanRec(nullptr);
}

Node* FunBuildState::getGuideNode(const std::string& key) const {
    if (key == "cd" && m_freeNode->isVisible()) return m_freeBtn;
    if (key == "troop" && m_recNode->isVisible()) return m_recBtn;
    if (key == "collect" && m_getNode->isVisible()) return m_getBtn;
    return nullptr;
}

// The price is 0, because this button appears only while the rest of the job is free.
void FunBuildState::onFreeBtnClick(Object*, ControlEvent) { buildings()->costCD(m_id, "", 0); }

void FunBuildState::onRecBtnClick(Object*, ControlEvent) { autoClickRecBtn(); }

void FunBuildState::autoClickRecBtn() {
    const int queueType = CCCommonUtils::getQueueTypeByBuildType(type());
    // Looks for a finished queue of this type instead of using m_qid, which may belong to another
    // job. If none is finished, the tap does nothing.
    const int qid = queueType > 0 ? queues()->getCanRecQidByType(queueType) : QueueController::none;
    const QueueInfo* ready = QueueController::find(qid);
    if (!ready) return;
    // Equipment and workshop items have their own calls for collection and return early. The steps
    // below, which count power, are for soldiers and traps.
    if (queueType == QUEUE_FORGE) {
        playSound("harvest_equipment");
        return queues()->autoHavestEquip(qid, m_id);
    }
    if (queueType == QUEUE_WORKSHOP) return queues()->autoHavestMateTool(qid, m_id);

    PlayerInfo& player = data()->playerInfo;
    // Keep the old total before the new soldiers are counted, so that receivers of the message
    // below can still compare the two.
    player.lastTotalPower = player.curTotalPower;
    auto& kinds = queueType == QUEUE_TRAPS ? data()->fortList : data()->armyList;
    if (const auto kind = kinds.find(std::to_string(QueueController::getItemId(ready->key))); kind != kinds.end())
        armies()->advancePower(kind->second);
    post("msg_collect_soldier_add_power");
    // Keep this badge alive, because the building removes it during the calls below.
    Ref<Node> self = this;
    // The steps after this call still read m_id, also through type(), so they depend on the
    // reference above. The badge's removal is requested last.
    queues()->collectSolider(qid, m_id);
    followFirstSoldiers();
    notifyTutorial("BU_%d_troop", type());
    post("msg_remove_state", Integer::create(m_id));
}

void FunBuildState::onHelpBtnClick(Object*, ControlEvent) {
    playTapSound();
    // Hide the button before the request, so that a second tap does not send it twice.
    doHideBtn(HelpOffer);
    const QueueInfo* queue = this->queue();
    if (queue && queue->canHelp && data()->playerInfo.isInAlliance()) alliances()->callHelp(queue->qid);
    // This is not an alternative to the line above: at an embassy with a job of its own, one tap
    // can ask for help and also help the allies.
    if (type() == FUN_BUILD_EMBASSY && isHelpAsked()) alliances()->sendHelpAllToServer();
}

// Collection of resources, also by a swipe over several buildings

void FunBuildState::onGetBtnClick(Object*, ControlEvent) { collect(); }

void FunBuildState::collect() {
    // Taps, swipes and ClickState all end here. The first call hides the button, so another one
    // for the same touch returns at this line.
    if (!m_getNode->isVisible()) return;
    doHideBtn(OutputOffer);
    // The flag m_isCollecting belongs to this request, and updateOutput does not show the button
    // again while it is set.
    buildings()->startGetFunBuildProduct(m_id, Outcome(this).raising(m_isCollecting));
    notifyTutorial("BU_%d_collect", type());
}

bool FunBuildState::ccTouchBegan(Touch* touch) {
    if (popups()->getCurrViewCount() || !m_getNode->isVisible() || !m_getBtn->isTouchInside(touch)) return false;
    // The ring's buttons may lie over this badge, and a touch on them must not collect.
    if (const ImperialScene* city = ImperialScene::current(); city && city->isOnRing(touch)) return false;
    // Set before collect, so that no update shows the button again under the finger. ccTouchEnded
    // lifts this block.
    m_isTouchEnded = false;
    collect();
    // Accepting the touch is what brings its later moves here, and these carry the swipe to other
    // buildings.
    return true;
}

// The badge that accepted the touch does not look for its neighbours. It sends the touch to all
// collectors, and each tests its own button in onResGetAction.
void FunBuildState::ccTouchMoved(Touch* touch) { post("msg_res_get_action", touch); }

void FunBuildState::ccTouchEnded(Touch*) { m_isTouchEnded = true; }

void FunBuildState::onResGetAction(Object* object) {
    auto* touch = dynamic_cast<Touch*>(object);
    // A finger that stays on one badge sends many moves, but collects once, because the button is
    // hidden after the first.
    if (touch && m_getNode->isVisible() && m_getBtn->isTouchInside(touch)) collect();
}

}
