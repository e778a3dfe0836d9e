#include "Classes/view/popup/city/BuildingJobView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/ConfirmDialogView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/UpgradeCell.h"

namespace game {

namespace {
constexpr int faded = 130;

int missing(const std::vector<BuildingJob::Need>& needs, int id) {
    for (const BuildingJob::Need& need : needs)
        if (need.id == id) return need.missing();
    return 0;
}

/// Whether the job is so short that the player can finish it free of charge as soon as it has begun.
bool isShort(const BuildingJob& job) { return rules::endsForFree(job.seconds, data()->buildingFreeTime); }

int missing(const BuildingJob& job, ResourceType type) { return missing(job.resources, static_cast<int>(type)); }

bool isLocked(const BuildingJob& job) {
    return std::any_of(job.buildings.begin(), job.buildings.end(), [](const BuildingJob::Need& need) { return need.missing() > 0; });
}

/// Returns the queue of a free builder, even if that builder's hire ends before the job would. If all builders are busy, returns the queue
/// that becomes free first.
int nextBuilder() {
    const int idle = queues()->canMakeItemByType(QUEUE_BUILDING, 1);
    return idle != QueueController::none ? idle : queues()->getMinTimeQidByType(QUEUE_BUILDING, "");
}
}

void BuildingJobView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_upBtn, m_upBtnMsgLabel, m_timeLabel, m_instantBtn, m_btnMsgLabel, m_inBtnGoldNum, m_btnNode, m_inBtnNode);
    layout.selector("onCreateOrUpClick", this, &BuildingJobView::onCreateOrUpClick);
    layout.selector("onInstantClick", this, &BuildingJobView::onInstantClick);
}

void BuildingJobView::onEnter() {
    PopupBaseView::onEnter();
    // Remove the hints about the results of the last job, which would cover the costs of this one.
    post("removeAllHint");
    news()->addObserver(this, &BuildingJobView::updateInfo, "msg_refreash_build_upgrade");
    news()->addObserver(this, &BuildingJobView::showPresentPrice, "city_resources_update");
    for (const char* name : {closingNews(), "msg_change_pop_layer_close_other"})
        news()->addObserver(this, &BuildingJobView::closeView, name);
    showHud(hudMode());
    // Show the job's costs and duration: the `init` functions of the subclasses do not.
    updateInfo();
}

void BuildingJobView::closeView(Object*) { closeSelf(); }

// Showing the costs and the duration

void BuildingJobView::setCaptions(const std::string& inTime, const std::string& atOnce) {
    constexpr float fontSize = 24;
    const auto set = [](CCLabelZD* label, const Button* button, const std::string& text) {
        if (label && button) label->setFittingString(text, fontSize, Size(button->getContentSize().width - 24, 0));
    };
    set(m_upBtnMsgLabel, m_upBtn, inTime);
    set(m_btnMsgLabel, m_instantBtn, atOnce);
}

/// Updates only the price: the rows with the costs update themselves.
void BuildingJobView::showPresentPrice(Object*) {
    if (m_inBtnGoldNum && m_inBtnGoldNum->isShown()) m_inBtnGoldNum->setString(CC_CMDITOA(findJob().goldAtOnce));
}

void BuildingJobView::showJob(const BuildingJob& job) {
    m_job = job;
    const bool locked = isLocked(job);
    const auto show = [locked](Button* button, Node* captions) {
        if (button) button->setEnabled(!locked);
        if (captions) captions->setOpacity(locked ? faded : 255);
    };
    show(m_upBtn, m_btnNode);
    show(m_instantBtn, m_inBtnNode);
    if (m_timeLabel) m_timeLabel->setString(CC_SECTOA(job.seconds));
    if (m_inBtnGoldNum) m_inBtnGoldNum->setString(CC_CMDITOA(job.goldAtOnce));
}

std::vector<Node*> BuildingJobView::makeRows(const BuildingJob& job, Node* list, int ownerId, int source) const {
    std::vector<UpgradeCell*> rows;
    const bool areBuildersBusy = queues()->canMakeItemByType(QUEUE_BUILDING, 1) == QueueController::none;
    if (job.queueId == QueueController::none && areBuildersBusy)
        rows.push_back(UpgradeCell::create(UpgradeCell::Queue, 1, nextBuilder(), false));
    for (const BuildingJob::Need& need : job.buildings)
        rows.push_back(UpgradeCell::create(UpgradeCell::Building, need.id + need.needed, 0, false));
    for (const BuildingJob::Need& need : job.resources)
        rows.push_back(UpgradeCell::create(UpgradeCell::Resource, need.id, need.needed, true));
    for (const BuildingJob::Need& need : job.items) rows.push_back(UpgradeCell::create(UpgradeCell::Item, need.id, need.needed, false));
    rows.erase(std::remove(rows.begin(), rows.end(), nullptr), rows.end());
    for (UpgradeCell* row : rows) {
        row->setTouchNode(list, ownerId, source);
        row->setCellForUpgrade();
    }
    return {rows.begin(), rows.end()};
}

// Constructing a new building

BuildingJobView::Words BuildingJobView::wordsOfConstruction(int type) {
    const std::string name = CCCommonUtils::getNameById(std::to_string(type));
    return {name, lang(texts::build), lang(texts::missingForBuilding), lang(texts::buildingTakes, name)};
}

bool BuildingJobView::startConstruction(int type, int plot, int gold, bool goldPaysShortfall) {
    if (!buildings()->startOpenFunBuild(type, plot, gold, goldPaysShortfall)) return false;
    popups()->removeAllPopupView();
    return true;
}

// Starting the job, or buying its immediate completion

void BuildingJobView::onCreateOrUpClick(Object*, ControlEvent) {
    m_job = findJob();
    if (m_job.queueId == QueueController::none) return askForBuilders();
    warn(warnings(), [this] { payForMissing(); });
}

void BuildingJobView::onInstantClick(Object*, ControlEvent) {
    m_job = findJob();
    warn(warnings(), [this] { buy(); });
}

void BuildingJobView::warn(std::vector<std::string> open, std::function<void()> then) {
    if (open.empty()) return then();
    const std::string first = open.front();
    open.erase(open.begin());
    YesNoDialog::show(first, Callback::create([this, open, then](Object*) { warn(open, then); }, this));
}

// Offers to extend the hire of a builder who would leave before the job is done.
void BuildingJobView::askForBuilders() {
    const QueueInfo* builder = QueueController::find(nextBuilder());
    const int left = builder ? std::max(0, builder->endTime - data()->getWorldTime()) : 0;
    if (!builder || !builder->endTime || left >= m_job.seconds) {
        CCCommonUtils::flyHint("icon_time.png", "", lang(texts::allBuildersAreBusy));
        post("msg_build_cell");
        return;
    }
    // Builders can only be hired for whole periods, so extend the hire by as many periods as the job needs.
    const int span = std::max(secondsPerDay, buildings()->constants.rentSeconds);
    const int seconds = (m_job.seconds - left + span - 1) / span * span, qid = builder->qid;
    YesNoDialog::showQueueConfirm(lang(texts::askToKeepHiredBuilders, std::to_string(seconds / secondsPerDay)),
                                  Callback::create([qid, seconds](Object*) { queues()->rentQueue(qid, seconds); }),
                                  lang(texts::buildersLeaveIn), words().rent, left, m_job.seconds, lang(texts::hireBuilders),
                                  QueueController::rentPrice(seconds));
}

void BuildingJobView::payForMissing() {
    const int gold = m_job.goldForMissing;
    if (gold <= 0) return launch(0, true);
    const auto lack = [this](ResourceType type) { return missing(m_job, type); };
    Callback* pay = Callback::create([this, gold](Object*) { launch(gold, true); }, this);
    PopupBaseView* dialog = ConfirmDialogView::create(lack(ResourceType::Food), lack(ResourceType::Wood), lack(ResourceType::Iron),
                                                      lack(ResourceType::Stone), lack(ResourceType::Silver), gold,
                                                      missing(m_job.items, itemIds::plans), pay, words().paying, words().start);
    popups()->addPopupView(dialog);
}

void BuildingJobView::buy() {
    const int gold = m_job.goldAtOnce;
    const bool isFreeOnceBegun = isShort(m_job) && m_job.goldForMissing <= 0;
    YesNoDialog::showButtonAndGold(lang(isFreeOnceBegun ? "client.freeOnceBegun" : texts::askToFinishWholeJob, words().title),
                                   Callback::create([this, gold](Object*) { launch(gold, false); }, this), m_btnMsgLabel->getString(),
                                   gold);
}

void BuildingJobView::launch(int agreedGold, bool goldPaysShortfall) {
    // Resources may have arrived while the player was deciding. Charge only for what is still missing.
    const BuildingJob now = findJob();
    const int gold = std::min(agreedGold, goldPaysShortfall ? now.goldForMissing : now.goldAtOnce);
    playSound("city_build");
    start(gold, goldPaysShortfall && gold > 0);
}

}
