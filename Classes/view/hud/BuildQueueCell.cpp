/*
 * Shows what one team of builders is doing and turns a tap on it into the fitting action. A tick
 * compares the team's queue with the clock and picks one of three states: locked when the rent is
 * over, busy while a job runs, otherwise free. The full redraw happens when the state or job
 * changes, while the time and the bar of a job are updated at each tick. Taps read the state that
 * the last tick left: they offer to hire, open the building, or look for work. Actions do not set
 * the state themselves, but leave it to the next tick.
 */
#include "Classes/view/hud/BuildQueueCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
constexpr float buildingSize = 80, buildingShift = -6;
// Seconds of rent left at which the label of an idle team is refreshed. The comparison is for
// equality, so tick must run at least once in each second to meet them.
constexpr int rentReminders[] = {secondsPerDay, 3600, 600};
constexpr float hintPause = 1.6f;

/// Returns true if a team is already working on the quest's building. Another team cannot help there.
bool isBeingWorkedOn(const QuestInfo& quest) {
    // The lookup happens for every kind of quest, so it may find nothing. The checks below for the
    // goal type and for null decide whether its result counts.
    const FunBuildInfo* building = findBuilding(buildings()->getMaxLvBuildByType(quest.goal));
    return quest.goalType == QuestInfo::Building && building && building->state != BUILD_STATE_NORMAL;
}

const ViewEntry<BuildQueueCell> s_entry("BuildQueueCell", [] { return BuildQueueCell::create(QueueController::builders); });
}

BuildQueueCell* BuildQueueCell::create(int qid) { return initialised(new BuildQueueCell, qid); }

bool BuildQueueCell::init(int qid) {
    if (!CCAniNode::init() || !CCBLoadFile("BuildQueueCell", this, this)) return false;
    m_qid = qid;
    m_handLabel->setString(lang(texts::buildersAreIdle));
    m_hand2Label->setString(lang(texts::timeLeftCaption));
    m_infoNode->setVisible(false);
    m_info2Node->setVisible(false);
    m_timeLabel->setFntFile("Arial_Bold_Border.fnt");
    m_bar = ProgressTimer::create(CCLoadSprite::createSprite("main_buildbg01_bar.png"));
    m_bar->setType(ProgressTimer::Type::Bar);
    m_bar->setMidpoint(Point(0, 0.5f));
    m_bar->setBarChangeRate(Point(1, 0));
    m_proNode->addChild(m_bar);
    m_particles = Node::create();
    addChild(m_particles);
    play("Lock");
    // Draws the real state before the first frame. As the state starts as Unknown, this call does
    // a full redraw, and afterwards the state is Locked, Busy or Free.
    tick(0);
    schedule(&BuildQueueCell::tick);
    return true;
}

void BuildQueueCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_iconNode, m_proNode, m_infoNode, m_info2Node, m_hammerNode, m_touchNode, m_freeNode, m_timeLabel, m_freeLabel,
                 m_blankLabel, m_workerLabel, m_handLabel, m_hand2Label, m_hand3Label, m_handBG1, m_handBG3, m_hand2BG1, m_hand2BG3,
                 m_buildQueueBg);
}

void BuildQueueCell::onEnter() {
    CCAniNode::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
}

void BuildQueueCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    CCAniNode::onExit();
}

void BuildQueueCell::play(const char* timeline) { getAnimationManager()->runAnimationsForSequenceNamed(timeline); }

// Display of the team's state

void BuildQueueCell::tick(float) {
    const QueueInfo* queue = QueueController::find(m_qid);
    const QueueInfo none;
    if (!queue) queue = &none;
    // An end time of 0 means that the team has no rent that can run out. This test comes before
    // the one for a job, so a team whose rent is over is shown as locked even if its job still has
    // time left.
    const bool isRentOver = queue->endTime != 0 && queue->endTime <= now();
    m_left = queue->updateTime - now();
    if (isRentOver) {
        if (m_state != Locked) showLocked();
    } else if (m_left > 0) {
        showJob(*queue);
    } else if (m_state != Free) {
        // Read before showFree overwrites the state: only a team that was locked until now gets
        // its rent label refreshed here.
        if (m_state == Locked) showRentLeft();
        showFree();
    } else if (const int rent = queue->endTime - now(); std::count(std::begin(rentReminders), std::end(rentReminders), rent)) {
        showRentLeft();
    }
}

void BuildQueueCell::showRentLeft() {
    const QueueInfo* queue = QueueController::find(m_qid);
    if (queue && queue->endTime > now()) m_hand3Label->setString(CC_SECTOA(queue->endTime - now()));
}

void BuildQueueCell::showHammer() {
    m_hammerNode->removeAllChildren();
    m_hammerNode->addChild(CCLoadSprite::createSprite("main_buildbg02_work.png"));
}

void BuildQueueCell::showLocked() {
    m_state = Locked;
    for (const char* name : {"free_button_1", "free_button_2"}) m_particles->addChild(ParticleController::createParticle(name));
    m_workerLabel->setString(lang(texts::hireBuilders));
    for (CCLabelZD* label : {m_blankLabel.get(), m_timeLabel.get()}) label->setString("");
    m_freeNode->setVisible(false);
    m_bar->setPercentage(0);
    play("Lock");
}

void BuildQueueCell::showFree() {
    m_state = Free;
    m_isFreeOffered = false;
    m_particles->removeAllChildren();
    m_infoNode->setVisible(false);
    m_freeNode->setVisible(false);
    m_bar->setPercentage(0);
    for (CCLabelZD* label : {m_workerLabel.get(), m_freeLabel.get(), m_timeLabel.get()}) label->setString("");
    m_blankLabel->setString(lang(texts::idleBuilders));
    m_iconNode->removeAllChildren();
    showHammer();
    m_buildQueueBg->setSpriteFrame(CCLoadSprite::loadResource("main_buildbg02.png"));
    play("Untitled");
}

void BuildQueueCell::showJob(const QueueInfo& queue) {
    // The key of the queue is the id of the building as text. The free end needs both a building
    // that allows it and a remaining time within the player's free time, so it is worked out anew
    // at each tick.
    const bool isFree =
        buildings()->getFunbuildById(text::toInt(queue.key)).hasFreeEnd() && rules::endsForFree(m_left, data()->buildingFreeTime);
    // The last condition withdraws the offer when the job no longer ends for free, for example
    // because its remaining time has grown. Without it, the free button would stay.
    if (m_state != Busy || queue.key != m_key || (m_isFreeOffered && !isFree)) {
        m_state = Busy;
        m_key = queue.key;
        m_isFreeOffered = false;
        m_particles->removeAllChildren();
        showHammer();
        m_freeNode->setVisible(false);
        for (CCLabelZD* label : {m_workerLabel.get(), m_blankLabel.get()}) label->setString("");
        m_buildQueueBg->setSpriteFrame(CCLoadSprite::loadResource("main_buildbg01.png"));
        showBuilding(text::toInt(queue.key));
        play("Uping");
    }
    m_timeLabel->setString(CC_SECTOA(m_left));
    // At least 1, so that a job with equal start and end does not divide by zero. Example: start
    // 100, end 300, now 250 leaves 50 of 200 seconds, so the bar shows 100 - 25 = 75 percent.
    const int total = std::max(1, queue.updateTime - queue.startTime);
    m_bar->setPercentage(100 - 100 * static_cast<float>(m_left) / static_cast<float>(total));
    if (isFree && !m_isFreeOffered) offerFreeSpeedUp();
}

void BuildQueueCell::showBuilding(int buildingId) {
    // The last three digits of the building's id are cut off to get its row in the table: 12345
    // gives row 12.
    const std::string picture = CCCommonUtils::getPropById(std::to_string(buildingId / 1000), "pic");
    const int style = data()->cityStyle;
    m_iconNode->removeAllChildren();
    if (picture.empty()) return;
    // City style 0 uses the plain picture; style 2 adds "_2" before ".png".
    Sprite* building = CCLoadSprite::createSprite(picture + (style ? "_" + CC_ITOA(style) : "") + ".png");
    building->setPositionX(buildingShift);
    m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(building, buildingSize, true));
}

void BuildQueueCell::offerFreeSpeedUp() {
    // Keeps tick from restarting the animation each time, and makes a tap on the team finish the
    // job instead of opening the building's buttons.
    m_isFreeOffered = true;
    m_hammerNode->removeAllChildren();
    m_freeLabel->setString(lang(texts::free));
    m_freeNode->setVisible(true);
    play("Free");
}

// Taps on the team of builders

bool BuildQueueCell::ccTouchBegan(Touch* touch) { return isShown() && isTouchInside(m_touchNode, touch); }

void BuildQueueCell::ccTouchEnded(Touch* touch) {
    // A finger that slid off the team before it was lifted does nothing.
    if (!isTouchInside(m_touchNode, touch)) return;
    playSound("city_building");
    if (UIComponent::exists()) hud()->cancelMoveBuild();
    switch (m_state) {
        case Locked: askToHire(); break;
        case Busy: openBuilding(); break;
        // Only Free arrives here, since the first tick in init has already replaced Unknown.
        default: lookForWork(); break;
    }
}

void BuildQueueCell::askToHire() {
    YesNoDialog::showButtonAndGold(lang(texts::askToHireBuildersAgain), Callback::create(this, &BuildQueueCell::hire),
                                   lang(texts::hireBuilders), buildings()->constants.rentGold);
}

// Runs when the player confirms the price. The lock is not lifted here: tick does this once the
// end time of the queue lies in the future.
void BuildQueueCell::hire() {
    queues()->rentQueue(m_qid, buildings()->constants.rentSeconds);
    FBUtilies::appEventHireWorker(buildings()->getMainCityLv(), data()->playerInfo.level);
}

void BuildQueueCell::lookForWork() {
    showRentLeft();
    const QuestInfo* quest = quests()->getRecommendQuest(false);
    // The jump to the quest's target is tried at each tap, also during the pause. The pause of 1.6
    // seconds only keeps the hint from being repeated by quick taps when there is no quest to go
    // to.
    if ((quest && !isBeingWorkedOn(*quest) && quests()->goToQuestTarget(quest)) || m_hasHinted) return;
    m_hasHinted = true;
    scheduleOnce(&BuildQueueCell::allowHint, hintPause);
    flyHintById(texts::buildersWaitForOrders);
}

void BuildQueueCell::allowHint(float) { m_hasHinted = false; }

void BuildQueueCell::openBuilding() {
    const QueueInfo* queue = QueueController::find(m_qid);
    ImperialScene* city = ImperialScene::current();
    // The queue may have gone since the last tick, and there may be no city scene, so both are
    // looked up again at the tap.
    if (!queue || !city) return;
    const int buildingId = text::toInt(queue->key);
    city->closeRing();
    city->onMoveToBuildAndOpen(buildingId, ImperialScene::FocusCentreKeepScale, 0.25f, true);
    // The offer was made by the last tick. If it stands, the job is ended through costCD;
    // otherwise the buttons of the building appear.
    if (m_isFreeOffered)
        buildings()->costCD(buildingId, "", 0);
    else
        city->showBuildBtns(buildingId);
}

}
