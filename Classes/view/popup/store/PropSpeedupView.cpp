/*
 * Lets the player shorten a running job with speed-up items, or finish it at once when it is free.
 * The dialog keeps only the job's id and looks the job up through `queue()` each time, because the
 * job can end or change while the dialog is open. `select()` stores the chosen item, with 0 for
 * none, and `onEnterFrame()` redraws everything that depends on the job and the item. A
 * confirmation goes through `useSelected()` to `askServer()`, and messages about changed jobs and
 * items lead back to `updateItems()`.
 */
#include "Classes/view/popup/store/PropSpeedupView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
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
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/view/guiExt/fillBar.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
/// An item may waste up to this many seconds before the dialog asks for a confirmation.
constexpr int mostWasted = 1800;
constexpr float cellWidth = 112, pictureSize = 84;

/// The dialog's title for each kind of speed-up items, see `rules::speedUpKind`.
const std::map<int, const char*> s_titles{{3, texts::speedUpTraining}, {4, texts::speedUpHealing},  {5, texts::speedUpTrapBuilding},
                                          {6, texts::speedUpResearch}, {7, texts::speedUpBuilding}, {8, texts::speedUpForging}};

/// Creates a sample of the dialog, for the builders' job. If nothing is being built, starts a job of half an hour.
PropSpeedupView* sample() {
    QueueInfo* queue = QueueController::find(QueueController::builders);
    if (queue && queue->isFree())
        queues()->updateQueueInfo(queue->qid, queue->getTime() + 1800, buildings()->getMaxLvBuildByType(FUN_BUILD_FOOD));
    return PropSpeedupView::create(QueueController::builders);
}
const ViewEntry<PropSpeedupView> s_entry(
    "PropSpeedupView", [] { return sample(); }, true);

// Only building jobs can end for free. Their `key` holds the id of the building, which must allow
// it, and the remaining time is checked against the player's free time.
bool isFree(const QueueInfo& job) {
    return job.type == QUEUE_BUILDING && buildings()->getFunbuildById(text::toInt(job.key)).hasFreeEnd() &&
           rules::endsForFree(static_cast<std::int64_t>(job.updateTime - job.getTime()), data()->buildingFreeTime);
}

/// Returns the progress, from 0 to 1, that the job would have if an item saved this many seconds.
float shareDone(const QueueInfo& queue, int savedSeconds) {
    const double total = queue.updateTime - queue.startTime;
    // For a job from 1000 to 1600 at time 1150, an item of 300 seconds gives (1150 + 300 - 1000) /
    // 600 = 0.75. An item that saves more than is left gives 1.
    return total <= 0 ? 1 : static_cast<float>(std::clamp((queue.getTime() + savedSeconds - queue.startTime) / total, 0.0, 1.0));
}
}

PropSpeedupView* PropSpeedupView::show(int propType, int buildingId, int qid) {
    PropSpeedupView* view = initialised(new PropSpeedupView, propType, buildingId, qid);
    popups()->addPopupView(view);
    return view;
}

PropSpeedupView* PropSpeedupView::create(int qid) {
    const QueueInfo* job = QueueController::find(qid);
    if (!job) return nullptr;
    // Derives the kind of items and the building from the job itself. Jobs of other types get
    // building 0.
    return initialised(new PropSpeedupView, rules::speedUpKind(job->type), job->type == QUEUE_BUILDING ? text::toInt(job->key) : 0, qid);
}

bool PropSpeedupView::init(int propType, int buildingId, int qid) {
    m_propType = propType;
    m_buildingId = buildingId;
    m_qid = qid;
    // `queue()` reads `m_qid`, so the ids are stored first. Without a running job there is nothing
    // to show and the dialog is not created.
    if (!queue() || !initWithLayout("PropSpeedupViewNew")) return false;
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    setModelLayerOpacity(0);
    onTapBeside(m_sprBG);
    if (s_titles.count(propType)) m_lblTitle->setString(lang(s_titles.at(propType)));
    // The full width has to be read before `fillBar()` is first called on the bar.
    m_barWidth = m_progressTime->getContentSize().width;
    m_strip = ScrollView::create(m_nodeProp->getContentSize());
    m_strip->setDirection(ScrollDirection::Horizontal);
    m_nodeProp->addChild(m_strip);
    // Set before the list is filled, so that the first `setContentOffset()` already brings the
    // arrows up to date.
    m_strip->setDelegate(this);
    initDataList();
    select(m_cells.empty() ? 0 : m_cells.front()->getItemID());
    return true;
}

void PropSpeedupView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_sprBG, m_nodeProp, m_arrowLeft, m_arrowRight, m_progressTime, m_progressTimeAdd, m_progressTxt, m_lblInfo,
                 m_lblTitle, m_confirmLabel, m_confirmBtn);
    layout.selector("onConfirm", this, &PropSpeedupView::onConfirm);
    layout.selector("onArrowClick", this, &PropSpeedupView::onArrowClick);
    layout.selector("onCloseWindow", this, &PropSpeedupView::onCloseWindow);
}

void PropSpeedupView::onEnter() {
    PopupBaseView::onEnter();
    schedule(&PropSpeedupView::onEnterFrame, countdownInterval);
    news()->addObserver(this, &PropSpeedupView::onQueueRemoved, "msg_queue_remove");
    news()->addObserver(this, &PropSpeedupView::updateItems, "msg_queue_time_update");
    news()->addObserver(this, &PropSpeedupView::updateItems, "msg.tool.change");
}

void PropSpeedupView::onExit() {
    unschedule(&PropSpeedupView::onEnterFrame);
    PopupBaseView::onExit();
}

// Returns the job only while it has time left, so callers that get a job can count on a remaining
// time above 0. Null means that it is gone, free or over.
const QueueInfo* PropSpeedupView::queue() const {
    const QueueInfo* queue = QueueController::find(m_qid);
    return queue && !queue->isFree() && queue->updateTime > queue->getTime() ? queue : nullptr;
}

// Showing the job's progress

void PropSpeedupView::onEnterFrame(float) {
    // Runs on the timer and directly from `select()`. It closes the dialog as soon as the job is
    // over, so code after a call must allow for that.
    const QueueInfo* job = queue();
    if (!job) return closeSelf();
    const int left = static_cast<int>(job->updateTime - job->getTime());
    m_progressTxt->setString(CC_SECTOA(left));
    const bool isFreeNow = isFree(*job);
    m_lblInfo->setString(lang(isFreeNow ? "client.isFreeNow" : texts::whatSpeedUpsDo));
    m_confirmLabel->setString(lang(isFreeNow ? texts::free : texts::useNow));
    // A free finish needs no item, so the button also works with nothing selected.
    m_confirmBtn->setEnabled(isFreeNow || m_selectedItem);
    fillBar(m_progressTime, m_barWidth, shareDone(*job, 0));
    // The second bar previews the effect of the selected item. It is hidden when the job is free
    // to finish, because no item would be used then.
    m_progressTimeAdd->setVisible(m_selectedItem && !isFreeNow);
    if (m_selectedItem) fillBar(m_progressTimeAdd, m_barWidth, shareDone(*job, toolInfo(m_selectedItem).savedSeconds()));
}

void PropSpeedupView::onQueueRemoved(Object* qid) {
    const auto* id = dynamic_cast<Integer*>(qid);
    // The message comes for every removed job, and those with another id are ignored.
    if (id && id->intValue() == m_qid) closeSelf();
}

// The strip of speed-up items

/// If the selected item is used up, selects no other item: an extra tap would use it by mistake.
void PropSpeedupView::updateItems(Object*) {
    // Keeps the dialog alive until the method returns, even if `closeSelf()` removes it.
    const Ref<Node> self = this;
    const bool hadItems = !m_cells.empty();
    initDataList();
    // Closes only when the last items have just gone. A dialog that was opened without items
    // stays, as the job may still become free to finish.
    if (hadItems && m_cells.empty()) return closeSelf();
    select(toolInfo(m_selectedItem).getCNT() > 0 ? m_selectedItem : 0);
}

void PropSpeedupView::initDataList() {
    std::vector<const ToolInfo*> held;
    for (const auto& [id, each] : items()->items)
        if (each.type == ITEM_SPEED_UP && rules::speedsUp(each.type2, m_propType) && each.getCNT() > 0 && each.savedSeconds() > 0)
            held.push_back(&each);
    // Items with the same `orderNum` keep the order they have in `items()->items`.
    std::stable_sort(held.begin(), held.end(), [](const ToolInfo* a, const ToolInfo* b) { return a->orderNum < b->orderNum; });

    // Read before the strip is rebuilt, so that the player's scroll position survives a refresh.
    const Point offset = m_strip->getContentOffset();
    const Size area = m_strip->getViewSize();
    m_strip->removeAllChildren();
    m_cells.clear();
    for (const ToolInfo* each : held) {
        const int id = each->itemId;
        PropSpeedupCell* cell = PropSpeedupCell::create(id);
        if (!cell) continue;
        cell->setCallback([this, id] { select(id); });
        cell->setPositionX(cellWidth * m_cells.size());
        m_strip->addChild(cell);
        m_cells.push_back(cell);
    }
    const float width = cellWidth * m_cells.size();
    m_strip->setContentSize(width, area.height);
    m_strip->setTouchEnabled(width > area.width);
    // In an area 560 wide, three cells take 336 and are centred at 112. Six cells take 672, so the
    // offset must lie between -112 and 0, and an old offset of -200 becomes -112.
    m_strip->setContentOffset(Point(width > area.width ? std::clamp(offset.x, area.width - width, 0.0f) : (area.width - width) / 2, 0));
}

// The offset is 0 at the left end and falls to `end`, which is negative if the cells do not fit.
// Each arrow shows only while there is more to see on its side, and both are hidden when
// everything fits.
void PropSpeedupView::scrollViewDidScroll(ScrollView*) {
    const float offset = m_strip->getContentOffset().x, end = m_strip->minContainerOffset().x;
    m_arrowLeft->setEnabled(end < 0 && offset < 0);
    m_arrowRight->setEnabled(end < 0 && offset > end);
    for (Button* arrow : {m_arrowLeft.get(), m_arrowRight.get()}) arrow->setVisible(arrow->isEnabled());
}

void PropSpeedupView::onArrowClick(Object* sender, ControlEvent) {
    // Moves by three cells, 336 points. A positive step shows earlier cells.
    const float step = (sender == m_arrowLeft ? 3 : -3) * cellWidth;
    // The inner `std::min` keeps the lower limit at or below 0 when the cells fit, as `std::clamp`
    // needs ordered limits.
    const float offset = std::clamp(m_strip->getContentOffset().x + step, std::min(0.0f, m_strip->minContainerOffset().x), 0.0f);
    m_strip->setContentOffsetInDuration(Point(offset, 0), 0.2f);
}

void PropSpeedupView::select(int itemId) {
    m_selectedItem = itemId;
    for (PropSpeedupCell* cell : m_cells) cell->showSelected(cell->getItemID() == itemId);
    // Stops the earlier pulse first, or each selection would add another endless action to the
    // bar.
    m_progressTimeAdd->stopAllActions();
    if (itemId)
        m_progressTimeAdd->runAction(
            RepeatForever::create(Sequence::create(TintTo::create(0.5f, 166, 166, 166), TintTo::create(0.5f, 255, 255, 255))));
    // Redraws now, without waiting for the next tick of the timer.
    onEnterFrame(0);
}

// Using the selected item

void PropSpeedupView::onConfirm(Object*, ControlEvent) {
    const QueueInfo* job = queue();
    // Comes before the check of the item, so a selected item is not spent on a job that is free to
    // finish.
    if (job && isFree(*job)) return finishForFree(*job);
    if (!job || !m_selectedItem) return;
    const int left = static_cast<int>(job->updateTime - job->getTime()), saved = toolInfo(m_selectedItem).savedSeconds();
    const Ref<Callback> use = Callback::create(this, &PropSpeedupView::useSelected);
    // With 1800 seconds left, an item of 3600 wastes exactly 1800 and is used at once. With 1500
    // left it wastes 2100, so the player is asked.
    if (saved - left <= mostWasted) return useSelected();
    const std::string question = lang("client.itemIsTooLong", CCCommonUtils::changeTimeAddUnit(saved), CC_SECTOA(left));
    if (YesNoDialog* dialog = YesNoDialog::show(question, use)) dialog->askAboutJob(m_qid);
}

void PropSpeedupView::finishForFree(const QueueInfo& job) {
    const Ref<Node> self = this;
    // The dialog stays open if `costCD()` returns false.
    if (buildings()->costCD(text::toInt(job.key), "", 0)) closeSelf();
}

void PropSpeedupView::useSelected() {
    const QueueInfo* job = queue();
    // Use no item if the job can now be finished free of charge, because time has passed while the question was open.
    if (job && isFree(*job)) return finishForFree(*job);
    // Checked again because this also runs as the answer to the question, by which time the job
    // may be over or the item deselected.
    if (!job || !m_selectedItem) return;
    const ToolInfo& used = toolInfo(m_selectedItem);
    // Worked out before the request, which may change the job's times and the item.
    const bool finishes = job->updateTime - job->getTime() <= used.savedSeconds();
    // Copies the name and the picture, since the answer may arrive after the dialog has closed.
    const auto tell = [name = used.getName(), picture = used.picture()] {
        CCCommonUtils::flyHint(picture, "", lang(texts::youUsedItem, name));
    };
    const Ref<Node> self = this;
    // If the item does not cover the remaining time, the dialog stays open for another one.
    if (askServer(m_selectedItem, Outcome().blocking(m_sprBG).granted(tell)) && finishes) closeSelf();
}

// Call only while `queue()` returns a job, as `useSelected()` makes sure. Returns whether the
// request was made. Building jobs go through `costCD()`. For the others, the item is taken off
// here in advance and given back if the request fails.
bool PropSpeedupView::askServer(int itemId, Outcome outcome) {
    const QueueInfo* job = queue();
    if (job->type == QUEUE_BUILDING) return buildings()->costCD(text::toInt(job->key), std::to_string(itemId), 0, outcome);
    // Captures only the item's id, so a late failure can restore the count without the dialog.
    const auto change = [itemId](int by) {
        toolInfo(itemId).setItemCnt(toolInfo(itemId).getCNT() + by);
        post("msg.tool.change", Integer::create(itemId));
    };
    // The message leads to `updateItems()`, which may clear `m_selectedItem` or close the dialog.
    // The next line therefore uses the parameter `itemId`, and the reference held in
    // `useSelected()` keeps `m_qid` valid.
    change(-1);
    queues()->speedUpWithItem(m_qid, std::to_string(itemId), outcome.failed([change] { change(1); }));
    return true;
}

void PropSpeedupView::onCloseWindow(Object*, ControlEvent) { closeSelf(); }

// The cell for one item in the strip

PropSpeedupCell* PropSpeedupCell::create(int itemId) { return initialised(new PropSpeedupCell, itemId); }

bool PropSpeedupCell::init(int itemId) {
    if (!Node::init() || !CCBLoadFile("PropSpeedupCell", this, this)) return false;
    m_itemId = itemId;
    const ToolInfo& tool = toolInfo(itemId);
    m_nodeIcon->addChild(
        CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getToolBgByColor(tool.color)), pictureSize, true));
    // Loaded as a goods picture, the type that the dialog's clean function releases. It is 10
    // points smaller than the coloured ground, which stays visible as a border.
    m_nodeIcon->addChild(
        CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(tool.picture(), true, CCLoadSpriteType_GOODS), pictureSize - 10, true));
    m_lblCount->setString("x" + CC_ITOA_K(tool.getCNT()));
    m_lblName->setString(CCCommonUtils::changeTimeAddUnit(tool.savedSeconds()));
    showSelected(false);
    return true;
}

void PropSpeedupCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_lblName, m_lblCount, m_nodeIcon, m_selected);
    layout.selector("onClick", this, &PropSpeedupCell::onClick);
}

void PropSpeedupCell::onClick(Object*, ControlEvent) {
    // Calls a copy, because selecting an item can close the dialog and destroy this cell together
    // with `m_callback` during the call.
    if (const auto callback = m_callback) callback();
}

}
