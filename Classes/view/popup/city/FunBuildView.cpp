/*
 * Shows one building with its effects and power, and lets the player stop a running job, demolish
 * the building or move the castle. `updateInfo` draws everything and leaves a record of what is on
 * screen: `m_qid`, `m_facts` and the visibility of the progress bar. The tick in `onEnterFrame`
 * compares the present state with that record and either redraws or just advances the countdown.
 * Stopping a job leads from `oncancelClick` through one or two questions to `onLastCancelQueue`;
 * each step uses `hasEnded` to check that the copied `Job` still runs.
 */
#include "Classes/view/popup/city/FunBuildView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/guiExt/fillBar.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildMoreInfoView.h"
#include "Classes/view/popup/city/BuildingFigures.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr Size titleRoom{470, 0}, captionRoom{150, 0};
constexpr float largestPicture = 210, pictureSize = 30, gap = 8, buttonHeight = 94;

// The wall is looked up inside the lambda, so the lookup happens when the view is created and not
// while static objects are being initialised.
const ViewEntry<FunBuildView> s_entry(
    "FunBuildView", [] { return FunBuildView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_WALL)); }, true);

/// Text ids for stopping a job of this queue type: the button, the question, and the hint that the job is already over.
struct Words {
    const char *caption, *question, *ended;
};
// Looks at the building only for the construction queue, where new building, upgrade and
// demolition need different texts. The default also covers `QUEUE_NONE`, which `updateInfo` passes
// when there is no job.
Words wordsOf(int queueType, const FunBuildInfo& building) {
    const bool isNew = building.isBeingBuilt();
    switch (queueType) {
        case QUEUE_BUILDING:
            if (building.state == BUILD_STATE_DESTROY) return {"client.stopDemolition", "client.askToStopDemolition", ""};
            return {isNew ? texts::cancelBuilding : texts::cancelUpgrade,
                    isNew ? texts::askToCancelConstruction : texts::askToCancelUpgrade, texts::upgradeFinished};
        case QUEUE_RESEARCH: return {texts::cancelResearch, texts::askToCancelResearch, texts::researchFinished};
        case QUEUE_HEALING: return {texts::cancelHealing, texts::askToCancelHealing, texts::troopsHaveRecovered};
        case QUEUE_TRAPS: return {texts::cancelTraps, texts::askToCancelTraps, texts::trapsAreReady};
        default: return {texts::cancelTraining, texts::askToCancelWork, texts::troopsAreReady};
    }
}

/// Returns the id of the text for buildings that have no values to show.
const char* remarkOn(int buildingType) {
    switch (buildingType) {
        case FUN_BUILD_CASTLE: return texts::castleLimitsBuildings;
        case FUN_BUILD_COLLEGE: return texts::whyUpgradeCollege;
        case FUN_BUILD_MARKET: return texts::whatMarketDoes;
        case FUN_BUILD_WATCHTOWER: return texts::whyUpgradeWatchtower;
        case FUN_BUILD_TURRET: return texts::whatTurretDoes;
        default: return texts::buildingNeedsNoUpgrades;
    }
}

// Takes the row's height from the wrapped text, so a long remark gets a taller row. With a width
// of 600 the text wraps at 560, and a text 52 high gives a row of 72.
Node* remarkRow(const std::string& text, float width) {
    constexpr float margin = 20;
    CCLabelZD* label = CCLabelZD::create(text, 22, Size(width - 2 * margin, 0), TextAlign::Center, VerticalAlign::Center);
    Node* row = Node::create();
    row->setContentSize(width, label->getTextSize().height + margin);
    label->setAnchorPoint(0.5f, 0.5f);
    label->setPosition(width / 2, row->getContentSize().height / 2);
    row->addChild(label);
    return row;
}

// Accepts null. A job whose end time has been reached no longer counts, even if its queue still
// exists, for example because soldiers wait to be collected.
bool isUnderWay(const QueueInfo* job) { return job && !job->isFree() && job->updateTime > job->getTime(); }

/// Joins the building's level, state and values into one text. Comparing the texts reveals changes that no notification reports, such as
/// an effect that has run out.
std::string factsOf(const FunBuildInfo& building) {
    // The separator keeps level 1 with state 12 apart from level 11 with state 2.
    std::string facts = std::to_string(building.level) + "|" + std::to_string(building.state);
    for (const BuildingFigure& each : detailFiguresOf(building)) facts += "|" + each.value + each.bonus;
    return facts;
}

// A price of zero or less for the moving item hides the castle's button.
bool canMoveBuildings() { return items()->getToolInfoById(itemIds::moveBuilding).price > 0; }
}

FunBuildView* FunBuildView::create(int buildingId) { return initialised(new FunBuildView, buildingId); }

// Refuses an id without a building before anything is loaded. The labels stay without the
// building's data until `onEnter` calls `updateInfo`.
bool FunBuildView::init(int buildingId) {
    if (!data()->buildingList.count(buildingId) || !PopupBaseView::init()) return false;
    m_id = buildingId;
    if (!CCBLoadFile("ResBuildView02New", this, this)) return false;
    setContentSize(windowSize());
    onTapBeside(m_sprBG);
    m_detailTitle->setString(lang(texts::allLevels));
    // The thousands of an id are the building type: 412003 / 1000 gives 412. Turrets show neither
    // a level nor the button for the table of levels.
    for (Node* node : {static_cast<Node*>(m_lvLabel.get()), m_detailBtn.get()}) node->setVisible(buildingId / 1000 != FUN_BUILD_TURRET);
    // Keep the full width now, because each tick hands it to `fillBar` as the length that the
    // share refers to.
    m_barWidth = m_progress->getContentSize().width;
    m_list = RowList::create(m_infoList->getContentSize());
    m_infoList->addChild(m_list);
    return true;
}

void FunBuildView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_lvLabel, m_btnMsgLabel, m_progressTxt, m_nextMsgLabel, m_destroyLabel, m_sprBG, m_infoList,
                 m_picNode, m_destroyNode, m_progessNode, m_progress, m_detailBtn, m_detailTitle, m_panel, m_detailNode);
    layout.selector("onMoreClick", this, &FunBuildView::onMoreClick).selector("onDestroyClick", this, &FunBuildView::onDestroyClick);
    layout.selector("oncancelClick", this, &FunBuildView::oncancelClick).selector("oncloseClick", this, &FunBuildView::oncloseClick);
}

void FunBuildView::onEnter() {
    PopupBaseView::onEnter();
    schedule(&FunBuildView::onEnterFrame, countdownInterval);
    for (const char* change : {"msg_queue_remove", "msg_collect_soldier_add_power"})
        news()->addObserver(this, &FunBuildView::updateInfo, change);
    updateInfo();
}

void FunBuildView::onExit() {
    unschedule(&FunBuildView::onEnterFrame);
    PopupBaseView::onExit();
}

// Updating the dialog

const QueueInfo* FunBuildView::queue() const {
    // A job stored under the building's own id comes first. Otherwise take the queue of this
    // building's kind of work that ends first, so the job shown need not be keyed to this
    // building.
    const QueueInfo* own = QueueController::find(queues()->getQueueQidByKey(std::to_string(m_id)));
    if (own) return own;
    const int work = CCCommonUtils::getQueueTypeByBuildType(m_id / 1000);
    // The dialog shows only jobs that the player can stop, so not those of the smithy and the workshop.
    if (work <= 0 || work == QUEUE_FORGE || work == QUEUE_WORKSHOP) return nullptr;
    return QueueController::find(queues()->getMinTimeQidByType(work, ""));
}

// Copies the values instead of keeping the pointer, so that a question answered later can still be
// compared with the queue as it is then.
FunBuildView::Job FunBuildView::job() const {
    const QueueInfo* job = queue();
    return job ? Job{job->qid, job->type, job->key} : Job{QueueController::none, QUEUE_NONE, ""};
}

void FunBuildView::updateInfo(Object*) {
    const FunBuildInfo* found = findBuilding(m_id);
    if (!found) return closeSelf();
    const FunBuildInfo& building = *found;
    m_nameLabel->setFittingString(lang(building.name), 28, titleRoom);
    m_lvLabel->setString(levelTitle(building));
    m_nextMsgLabel->setString(lang(building.description));
    m_picNode->removeAllChildren();
    m_picNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(buildingPicture(building.type)), largestPicture, true));
    updateDetailList(building);

    const Job job = this->job();
    // Store the queue and the facts before the call of `onEnterFrame` below. With old values it
    // would see a difference and call this method again without end.
    m_qid = job.qid;
    m_facts = factsOf(building);
    // Demolishing and moving are offered only while no job is found and the building is in its
    // normal state.
    const bool isResting = m_qid == QueueController::none && building.state == BUILD_STATE_NORMAL;
    m_progessNode->setVisible(isUnderWay(QueueController::find(m_qid)));
    m_btnMsgLabel->setFittingString(lang(wordsOf(job.queueType, building).caption), 22, captionRoom);
    m_destroyNode->setVisible(isResting && (building.num > 1 || (building.type == FUN_BUILD_CASTLE && canMoveBuildings())));
    m_destroyLabel->setString(lang(building.type == FUN_BUILD_CASTLE ? texts::moveBuilding : texts::demolish));
    const bool hasButtons = m_progessNode->isVisible() || m_destroyNode->isVisible();
    // The rows must be set by now, since the spare height depends on them. Without buttons their
    // strip is given up too: 40 spare plus 94 makes 134.
    shortenBody(m_sprBG, m_panel, m_detailNode, m_list->getSpareHeight() + (hasButtons ? 0 : buttonHeight));
    onEnterFrame(0);
}

void FunBuildView::updateDetailList(const FunBuildInfo& building) {
    std::vector<Node*> rows;
    if (building.type != FUN_BUILD_TURRET)
        for (const BuildingFigure& each : detailFiguresOf(building))
            rows.push_back(BuildResCell::create(each.picture, each.name, each.value, each.bonus));
    // Test for emptiness before adding the power row, or the remark would never appear. Turrets
    // always get the remark, because their figures are skipped above.
    if (rows.empty()) rows.push_back(remarkRow(lang(remarkOn(building.type)), m_infoList->getContentSize().width));
    rows.push_back(BuildResCell::create("icon_power.png", lang(texts::power), CC_CMDITOA(building.power), ""));
    m_list->setRows(rows);
}

void FunBuildView::onEnterFrame(float) {
    const QueueInfo* job = queue();
    const FunBuildInfo* building = findBuilding(m_id);
    // Update the whole dialog if the job is over or its soldiers wait to be collected, because the button that stops the job must
    // disappear.
    const bool isOver = (job ? job->qid : QueueController::none) != m_qid || isUnderWay(job) != m_progessNode->isVisible();
    // The null test has to come before `factsOf`, which reads the building. If the building is
    // gone, `updateInfo` closes the dialog.
    if (!building || isOver || factsOf(*building) != m_facts) return updateInfo();
    if (!isUnderWay(job)) return;
    // At least 1, so that a job that starts and ends in the same second does not divide by zero.
    const int left = static_cast<int>(job->updateTime - job->getTime()), total = std::max(1, job->updateTime - job->startTime);
    // A job from 1000 to 1100 has 25 left at 1075, so the share is 0.75. The limit of 1 keeps the
    // share from going negative when the present time is before the start.
    const float share = 1 - std::min(1.0f, static_cast<float>(left) / static_cast<float>(total));
    m_progressTxt->setString(CC_SECTOA(left));
    fillBar(m_progress, m_barWidth, share);
}

// Handling the buttons

void FunBuildView::onMoreClick(Object*, ControlEvent) { popups()->addPopupView(BuildMoreInfoView::create(m_id, false, -1)); }

void FunBuildView::oncloseClick(Object*, ControlEvent) { closeSelf(); }

// The castle is moved instead of demolished, and without a question. Nothing here uses a member
// after the popups, this dialog among them, have been removed.
void FunBuildView::onDestroyClick(Object*, ControlEvent) {
    if (m_id != FUN_BUILD_CASTLE_ID) {
        YesNoDialog::show(lang(texts::askToDemolishBuilding), Callback::create(this, &FunBuildView::onYesDestroy));
        return;
    }
    popups()->removeAllPopupView();
    buildings()->OpenMoveBuild();
}

void FunBuildView::onYesDestroy() {
    // If the demolition cannot start, the popups stay open.
    if (buildings()->startDestroyBuild(m_id)) popups()->removeAllPopupView();
}

void FunBuildView::oncancelClick(Object*, ControlEvent) {
    const Job asked = job();
    if (hasEnded(asked)) return;
    const FunBuildInfo& building = buildings()->getFunbuildById(m_id);
    // The player loses nothing by stopping a demolition, so one question is enough. Every other job has cost resources, so ask twice.
    const bool hasCost = asked.queueType != QUEUE_BUILDING || building.state != BUILD_STATE_DESTROY;
    // Captures copies, because the answer comes after this method has returned.
    const auto yes = [this, asked, hasCost](Object*) { hasCost ? onFirstCancelQueue(asked) : onLastCancelQueue(asked); };
    YesNoDialog::show(lang(wordsOf(asked.queueType, building).question), Callback::create(yes, this));
}

// Checks again, because the job may have finished while the first question was open.
void FunBuildView::onFirstCancelQueue(const Job& job) {
    if (!hasEnded(job))
        YesNoDialog::show(lang(texts::askToCancelJob), Callback::create([this, job](Object*) { onLastCancelQueue(job); }, this));
}

void FunBuildView::onLastCancelQueue(const Job& job) {
    // This last check stands directly before the cancellation: the queue may have taken up another
    // job by now, and `qid` alone would stop that one.
    if (hasEnded(job)) return;
    queues()->startCancelQueue(job.qid);
    closeSelf();
}

// Does more than test: if the job is over, it may show a hint, and it redraws or closes the
// dialog, so callers must return at once on true.
bool FunBuildView::hasEnded(const Job& job) {
    const QueueInfo* queue = QueueController::find(job.qid);
    // The key tells apart two jobs that use the same queue one after the other. If the queue now
    // runs a job with a different key, the one asked about has ended.
    if (isUnderWay(queue) && queue->key == job.key) return false;
    // Show no hint after a demolition: the building is gone, and this dialog closes.
    const bool isThere = data()->buildingList.count(m_id);
    if (isThere) flyHintById(wordsOf(job.queueType, FunBuildInfo()).ended);
    updateInfo();
    return true;
}

// The row for one effect of the building

BuildResCell* BuildResCell::create(const std::string& picture, const std::string& name, const std::string& value,
                                   const std::string& bonus) {
    return initialised(new BuildResCell, picture, name, value, bonus);
}

// Works from right to left, since the bonus limits the value and the value limits the name. Each
// text must be set before its width is measured.
bool BuildResCell::init(const std::string& picture, const std::string& name, const std::string& value, const std::string& bonus) {
    Node* root = Node::init() ? CCBLoadFile("ResCell02", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    if (!picture.empty()) m_picNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), pictureSize));
    m_addLabel->setString(bonus);
    m_valueLabel->setString(value);
    // With the bonus at 400 and 50 wide, the value moves to 400 - 50 - 8 = 342. Without a bonus it
    // keeps its place from the layout.
    if (!bonus.empty()) m_valueLabel->setPositionX(m_addLabel->getPositionX() - m_addLabel->getTextSize().width - gap);
    const float end = m_valueLabel->getPositionX() - m_valueLabel->getTextSize().width - gap;
    // The name gets the room that is left: a value at 342 that is 60 wide gives an end of 274, so
    // a name starting at 60 may be 214 wide.
    m_nameLabel->setFittingString(name, 20, Size(end - m_nameLabel->getPositionX(), 0));
    return true;
}

void BuildResCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_valueLabel, m_addLabel); }

}
