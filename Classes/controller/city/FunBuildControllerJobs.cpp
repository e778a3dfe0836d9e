/*
 * Turns a wish to build, upgrade, demolish or open land into a check, a booking and a request. The
 * job functions collect costs and requirements, `judge` condenses them into two verdicts, and
 * `mayStart` picks one by the way the player pays. The start functions note in a `Booking` what
 * they take, and the `end` functions later apply the server's answer. A move is different: its
 * records change only after the server has agreed. Records, next-level data and queues are found
 * by the building's id, which depends on its type and plot, so a move must change all three.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/command/answers.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/Booking.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/askForStateIfRefused.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/rules/prices.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/request/city.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/MoveBuildView.h"

// Building, upgrading, demolishing, moving, and opening land.

namespace game {

namespace {
constexpr int speedUpOfBuildings = 1;

std::map<int, FunBuildInfo>& buildingRecords() { return data()->buildingList; }

// Requirements of a job

std::vector<std::pair<int, int>> pairs(const std::string& text) {
    std::vector<std::pair<int, int>> list;
    for (const std::string& entry : CCCommonUtils::splitString(text, "|")) {
        const std::vector<std::string> pair = CCCommonUtils::splitString(entry, ";");
        // The text "7;2|9;5" gives the pairs (7, 2) and (9, 5). An entry with fewer than two parts
        // is skipped, and further parts are ignored.
        if (pair.size() >= 2) list.emplace_back(text::toInt(pair[0]), text::toInt(pair[1]));
    }
    return list;
}

void addResource(BuildingJob& job, ResourceType type, int needed) {
    // A resource that costs nothing gets no entry, so it neither appears among the job's needs nor
    // affects the verdict.
    if (needed <= 0) return;
    const int code = static_cast<int>(type);
    job.resources.push_back({code, needed, data()->resourceInfo.amount(type)});
    // Only the missing part is priced in gold. The sum grows over all calls for the same job, so
    // each resource may be added just once.
    if (const int missing = job.resources.back().missing()) job.goldForMissing += CCCommonUtils::getResGlodByType(code, missing);
}

bool isMissing(const std::vector<BuildingJob::Need>& needs) {
    return std::any_of(needs.begin(), needs.end(), [](const BuildingJob::Need& need) { return need.missing() > 0; });
}

BuildingJob::Verdict no(const std::string& why) { return {false, why}; }

/// Sets the job's `withGold` and `withResources`: whether the job may start, and otherwise one reason why not. `work` says whether other
/// work in the building prevents the job.
void judge(BuildingJob& job, const BuildingJob::Verdict& work, bool needsQueue) {
    const BuildingJob::Verdict unlocked = isMissing(job.buildings) ? no(lang(texts::otherBuildingsNeededFirst)) : BuildingJob::Verdict();
    // Gold can replace resources, items and a free builder, so none of these is checked here. It
    // cannot replace required buildings, nor end other work in the building.
    job.withGold = work.isPossible ? unlocked : work;
    // The order decides which reason the player reads: with no free builder and too little wood,
    // it is the busy builder. If no branch applies, `withResources` keeps its default value, which
    // permits the job.
    if (!work.isPossible)
        job.withResources = work;
    else if (needsQueue && job.queueId == QueueController::none)
        job.withResources = no(lang(texts::anotherJobInProgress));
    else if (isMissing(job.resources))
        job.withResources = no(lang(texts::notEnoughResources));
    else if (!unlocked.isPossible)
        job.withResources = unlocked;
    else if (isMissing(job.items))
        job.withResources = no(lang(texts::notEnoughItems));
}

BuildingJob jobOf(const FunBuildInfo& building, const BuildingJob::Verdict& work) {
    BuildingJob job;
    for (ResourceType type : {ResourceType::Stone, ResourceType::Iron, ResourceType::Food, ResourceType::Wood})
        addResource(job, type, building.cost(type));
    for (const auto& [id, count] : pairs(building.item)) {
        job.items.push_back({id, count, items()->getToolInfoById(id).getCNT()});
        // Missing items are priced too and go into the same sum as the resources, so
        // `goldForMissing` covers both.
        if (const int missing = job.items.back().missing()) job.goldForMissing += CCCommonUtils::getHaojiaoGlodGapByType(missing, 0);
    }
    for (const auto& [type, level] : pairs(building.building)) {
        const bool stands = buildings()->isExistBuildByTypeLv(type, level);
        // The look-up gives −1 if the city has no such building; that counts as level 0 here.
        // Example: level 1 is required and the only building, of level 1, is still under
        // construction. Then `stands` is false, min(1, 0) gives 0, and the requirement is not met.
        const int highest = std::max(0, buildings()->getMaxLvByBuildType(type));
        // A building that is still under construction does not meet the requirement, so count it as below the required level.
        job.buildings.push_back({type, level, stands ? highest : std::min(highest, level - 1)});
    }
    job.seconds = rules::secondsOfBuilding(building.time, effectValue);
    // Paying at once covers two things: the missing goods and the waiting time. The time must
    // therefore be known first, with the player's bonuses applied; the search for a queue also
    // needs it.
    job.goldAtOnce = job.goldForMissing + CCCommonUtils::getGoldByTime(job.seconds, rules::Waiting::Building);
    job.queueId = queues()->canMakeItemByType(QUEUE_BUILDING, job.seconds);
    // Judge last, because the verdict reads the lists and the queue that were filled in above.
    judge(job, work, true);
    return job;
}

/// Refuses the job if other work in the building prevents it, for example training or research.
BuildingJob::Verdict workIn(const FunBuildInfo& building) {
    const int queueType = rules::queueIn(building.type);
    if (!rules::blocksUpgrade(queueType)) return {};
    // Healing is judged by the number of soldiers in treatment and not by a queue, so it returns
    // before the look-up below.
    if (queueType == QUEUE_HEALING) return armies()->getTotalTreat() >= 1 ? no(lang(texts::woundedStillHealing)) : BuildingJob::Verdict();
    // Without a running queue of this type, nothing prevents the upgrade. If there are several,
    // the message names the work of the one that this look-up selects.
    const QueueInfo* queue = QueueController::find(queues()->getMinTimeQidByType(queueType, ""));
    if (!queue) return {};
    const std::string work = CCCommonUtils::getNameById(std::to_string(QueueController::getItemId(queue->key)));
    return no(queueType <= QUEUE_SIEGE_ENGINES ? lang(texts::buildingBusyTraining, lang(building.name), work)
                                               : lang(texts::upgradeAfterWork, work));
}

/// Whether a job is already running on the building, so that a second tap does not start another one.
bool isBusy(const FunBuildInfo& building) { return !building.isStanding() || building.state == BUILD_STATE_UPGRADING; }

// A record that waits for removal, or whose construction was cancelled, can still be in the list
// but no longer occupies its plot. Every other state does, including a construction that the
// server has not confirmed yet.
bool isTaken(int plot) {
    return std::any_of(buildingRecords().begin(), buildingRecords().end(), [plot](const auto& each) {
        const FunBuildInfo& building = each.second;
        return building.pos == plot && building.state != BUILD_STATE_REMOVE && building.state != BUILD_STATE_CANCEL_CREATE;
    });
}

// The answers name a building by type and plot, so the id is computed with the same function that
// made the key of the record.
int idOf(const Dictionary* building) { return FunBuildController::getBuildKey(building->intForKey("itemId"), building->intForKey("pos")); }

void takeQueue(const Dictionary* answer) {
    Dictionary* news = answer->dictForKey("queue");
    if (!news) return;
    QueueInfo* const queue = QueueController::find(news->intForKey("qid"));
    // Remember whether the player has already asked the alliance for help: the server may have sent this answer before that.
    const bool isHelpAsked = queue && !queue->isFree() && !queue->canHelp;
    // The old help flag must be read before this call, which brings in the server's values. The
    // pointer is used again afterwards, so the call has to update an existing queue in place.
    queues()->addQueueInfo(news);
    if (isHelpAsked) queue->canHelp = false;
}

void takeTimes(const Dictionary* answer, int buildingId, FunBuildInfo& building) {
    takeQueue(answer);
    // The client only estimated the end of the job when it started. The server's time replaces the
    // estimate, so that building and queue end together.
    building.updateTime = answer->intForKey("updateTime");
    post("msg_check_time", Integer::create(buildingId));
}

void end(FunBuildInfo& building, FunBuildStateType state) {
    building.state = state;
    // The end time moves to the present as well, so that no remaining time of the job is left in
    // the record.
    building.updateTime = now();
}

void notifyTutorial(int buildingId, const char* job) {
    // The integer division drops the last three digits of the id: 400012 and "up" give
    // "BC_400_up". The tutorial thus does not depend on these digits.
    post("guide_index_change", String::create("BC_" + std::to_string(buildingId / 1000) + "_" + job));
}
}

BuildingJob FunBuildController::constructionJob(int type) const {
    // A temporary record from the table supplies the costs. The empty verdict means that no work
    // can be in the way, as the building does not exist yet.
    return jobOf(FunBuildInfo(CCRapidXMLParser::getInstance()->getObjectByKey(type)), {});
}

BuildingJob FunBuildController::upgradeJob(int buildingId) const {
    const FunBuildInfo* building = findBuilding(buildingId);
    // For an unknown id, the job is empty and its verdicts forbid nothing. A caller that wants to
    // start the job must check first that the building exists.
    return building ? jobOf(*building, workIn(*building)) : BuildingJob();
}

BuildingJob FunBuildController::landJob(int blockId) const {
    BuildingJob job;
    const auto block = bigTiles.find(blockId);
    if (block == bigTiles.end()) return job;
    // The price of a block of land has two amounts of stone: `stone` and `silver`.
    addResource(job, ResourceType::Stone, block->second.stone + block->second.silver);
    addResource(job, ResourceType::Iron, block->second.iron);
    addResource(job, ResourceType::Food, block->second.food);
    addResource(job, ResourceType::Wood, block->second.wood);
    job.buildings.push_back({FUN_BUILD_CASTLE, block->second.lv, getMainCityLv()});
    job.goldAtOnce = job.goldForMissing;
    // Opening land takes no builder and no time, so `queueId` keeps its default. That default must
    // differ from `QueueController::none`: `startOpenTile` passes `goldPaysShortfall` as true, and
    // `mayStart` would otherwise refuse every block for lack of a builder.
    judge(job, {}, false);
    return job;
}

bool FunBuildController::mayStart(const BuildingJob& job, int gold, bool goldPaysShortfall) const {
    // Gold that only replaces missing resources does not replace a busy builder.
    const bool lacksBuilder = goldPaysShortfall && job.queueId == QueueController::none;
    // Example with all builders busy: gold that finishes the job at once is judged by `withGold`
    // and may pass, gold for a shortfall is refused, and without gold `withResources` gives the
    // refusal.
    const BuildingJob::Verdict verdict = lacksBuilder ? no(lang(texts::anotherJobInProgress)) : gold > 0 ? job.withGold : job.withResources;
    if (!verdict.isPossible) {
        CCCommonUtils::flyText(verdict.why);
        return false;
    }
    return affords(gold);
}

// Starting jobs

bool FunBuildController::startOpenFunBuild(int type, int plot, int gold, bool goldPaysShortfall) {
    if (type < 1 || isTaken(plot)) return false;
    const BuildingJob job = constructionJob(type);
    if (!mayStart(job, gold, goldPaysShortfall)) return false;

    // This booking starts without a building, because there is no earlier record to return to. The
    // id is set by hand, and the new record gets the booking's number below.
    Booking booking;
    booking.buildingId = getBuildKey(type, plot);
    booking.takeItems(job);
    FunBuildInfo building(CCRapidXMLParser::getInstance()->getObjectByKey(type));
    building.itemId = booking.buildingId;
    building.pos = plot;
    building.state = BUILD_STATE_CREATE_ASKED;
    building.updateTime = now() + job.seconds;
    building.bookings = {booking.number};
    // The list stores a copy. Later changes to the local variable would not reach it, and
    // `clearUpBuildingInfo` finds the building by its id, so the record must be complete and
    // stored before that call.
    buildingRecords()[booking.buildingId] = building;
    clearUpBuildingInfo(booking.buildingId);
    booking.takeResources(job);

    // With 120 gold and `goldPaysShortfall` false, the job is bought and occupies no queue, so the
    // request may then carry `QueueController::none`. With the same gold and `goldPaysShortfall`
    // true, or with no gold, a queue is needed.
    const bool isBought = gold > 0 && !goldPaysShortfall;
    if (!isBought) booking.useQueue(job.queueId, building.updateTime);
    isJobRequested = !isBought;
    request::placeBuilding(type, plot, gold, job.queueId, isBought ? request::Finish::AtOnce : request::Finish::InTime,
                           booking.undoUnlessDone());
    requestBuildingsIfNeeded();
    return true;
}

bool FunBuildController::startUpFunBuild(int buildingId, int gold, bool goldPaysShortfall) {
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return false;
    // Without a uuid, the building is not confirmed by the server yet and cannot be upgraded: request the building list, which contains the
    // uuid.
    if (building->uuid.empty()) {
        getDataFromServer();
        return false;
    }
    if (isBusy(*building)) return false;
    const BuildingJob job = upgradeJob(buildingId);
    if (!mayStart(job, gold, goldPaysShortfall)) return false;

    // Create the booking before the record changes: it receives the state to which the building
    // returns if the server refuses.
    Booking booking(buildingId, *building);
    booking.takeItems(job);
    building->state = BUILD_STATE_UPGRADING;
    // Clear the mark, or a building list requested earlier could replace the new state with an
    // older one.
    building->awaitingServer = false;
    building->updateTime = now() + job.seconds;
    booking.takeResources(job);

    const bool isBought = gold > 0 && !goldPaysShortfall;
    if (!isBought) booking.useQueue(job.queueId, building->updateTime);
    building->boughtInstantly = isBought;
    isJobRequested = !isBought;
    // This function leaves `level` unchanged, so the level being built is one higher: an upgrade
    // from level 9 reports 10. The event is sent at the start of the job, not at its end.
    if (buildingId == FUN_BUILD_CASTLE_ID) AppLibHelper::fbEventMainBuildingLevel(building->level + 1);
    request::upgradeBuilding(building->uuid, building->pos, gold, job.queueId, isBought ? request::Finish::AtOnce : request::Finish::InTime,
                             booking.undoUnlessDone());
    requestBuildingsIfNeeded();
    return true;
}

bool FunBuildController::startDestroyBuild(int buildingId) {
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building || building->uuid.empty()) {
        getDataFromServer();
        return false;
    }
    const int qid = queues()->canMakeItemByType(QUEUE_BUILDING, building->destroy_time);
    if (qid == QueueController::none) {
        CCCommonUtils::flyText(lang(texts::anotherJobInProgress));
        return false;
    }
    // Only building types that a city may have more than once can be demolished.
    if (building->num <= 1 || isBusy(*building)) return false;

    Booking booking(buildingId, *building);
    building->state = BUILD_STATE_DESTROY;
    building->awaitingServer = false;
    // Usually only the server knows how long a demolition takes. Until it answers, a provisional end keeps the builders busy.
    constexpr int longestAnswer = 60;
    // A known duration of 300 seconds gives an end 300 seconds from now; a duration of 0 gives 60.
    // `endDestroyBuild` then sets the real end.
    building->updateTime = now() + (building->destroy_time > 0 ? building->destroy_time : longestAnswer);
    booking.useQueue(qid, building->updateTime);
    isJobRequested = true;
    post("city_resources_update");
    post("msg_show_time_bar", Integer::create(buildingId));
    request::demolishBuilding(building->uuid, building->pos, qid, booking.undoUnlessDone());
    requestBuildingsIfNeeded();
    return true;
}

bool FunBuildController::costCD(int buildingId, const std::string& itemId, int gold, const Outcome& outcome) {
    // Maps each state of a running job to the state that ends it; a building in another state has
    // nothing to speed up. The first entry is needed because `endOpenFunBuild` stores the uuid
    // without changing the state, so a confirmed construction can still be in it.
    static const std::map<int, int> ends{{BUILD_STATE_CREATE_ASKED, BUILD_STATE_CREATE_END},
                                         {BUILD_STATE_CREATE, BUILD_STATE_CREATE_END},
                                         {BUILD_STATE_UPGRADING, BUILD_STATE_UPGRADING_END},
                                         {BUILD_STATE_DESTROY, BUILD_STATE_DESTROY_END}};
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building || building->uuid.empty()) {
        getDataFromServer();
        return false;
    }
    QueueInfo* queue = QueueController::find(queues()->getQueueQidByKey(std::to_string(buildingId)));
    const auto end = ends.find(building->state);
    if (!queue || end == ends.end()) return false;
    if (!affords(gold)) return false;
    ToolInfo& item = items()->getToolInfoById(text::toInt(itemId));
    if (!itemId.empty() && item.getCNT() < 1) {
        CCCommonUtils::flyText(lang(texts::notEnoughItems));
        return false;
    }

    Booking booking(buildingId, *building);
    // After an earlier refusal, the next building list would replace the building's record. Prevent that, because the list may be older
    // than this speed-up.
    building->awaitingServer = false;
    // Copy the queue before an item shifts its times, so that the booking holds the old values.
    booking.queue = *queue;
    if (!itemId.empty()) {
        booking.items[item.itemId] = 1;
        item.setCNT(item.getCNT() - 1);
        booking.shortened = item.savedSeconds();
        building->updateTime -= booking.shortened;
        queue->updateTime = worldSeconds(building->updateTime);
        // The server also shifts the start, so that the progress bar shows the saved time as done.
        queue->startTime -= booking.shortened;
        post("msg.tool.change", Integer::create(item.itemId));
    }
    // Without an item, the job is done whatever time is left. With an item that saves 300 seconds,
    // a job with 200 seconds left is done, while one with 500 left goes on for 200 more.
    const bool isDone = itemId.empty() || building->updateTime <= now();
    if (isDone) building->state = end->second;
    queues()->startCCDQueue(queue->qid, itemId, isDone, gold, "", speedUpOfBuildings, true, booking.undoUnlessDone(outcome));
    requestBuildingsIfNeeded();
    return true;
}

void FunBuildController::retCostCD(Dictionary* answer) {
    if (answer->has("errorCode"))
        showError(answer);
    else
        queues()->endCCDQueue(answer);
}

bool FunBuildController::startFinish(int buildingId) {
    const FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return false;
    const int qid = queues()->getQueueQidByKey(std::to_string(buildingId));
    const QueueInfo* queue = QueueController::find(qid);
    // The server refuses this report if the client's clock is ahead. In that case, request the player's state: it corrects the clock, and
    // the job continues.
    Outcome outcome = askForStateIfRefused(queue ? queue->uuid : "");
    request::reportBuilt(building->uuid, buildingId, building->pos, qid, outcome.failed([buildingId] {
        // Look the building up again by its id instead of keeping a pointer: by the time the
        // answer arrives, the record may have been removed or moved to another id.
        FunBuildInfo* built = findBuilding(buildingId);
        if (!built) return;
        // Mark the building before requesting the list, because the list corrects only marked
        // buildings.
        built->awaitingServer = true;
        buildings()->onCreateOrUpError();
    }));
    queues()->startFinishQueue(qid);
    return true;
}

void FunBuildController::getDataFromServer() { request::allBuildings(); }

void FunBuildController::onCreateOrUpError() {
    m_isListOwed = true;
    getDataFromServer();
}

void FunBuildController::requestBuildingsIfNeeded() {
    if (m_isListOwed) getDataFromServer();
}

// The server's answers

void FunBuildController::endOpenFunBuild(Dictionary* answer, bool bought) {
    const int buildingId = idOf(answer);
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return;
    // Store the uuid even if the job has already ended here. Without it, the building could not be
    // upgraded, demolished or sped up.
    building->uuid = answer->stringForKey("uuid");
    // If the job has already ended on the client, this answer must not end it again.
    const bool isUnderWay = building->isBeingBuilt();
    if (bought) {
        if (isUnderWay) end(*building, BUILD_STATE_CREATE_END);
        return;
    }
    if (isUnderWay) takeTimes(answer, buildingId, *building);
    notifyTutorial(buildingId, "build");
}

void FunBuildController::endUpFunBuild(Dictionary* answer, bool bought) {
    const int buildingId = idOf(answer);
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return;
    // Leave a job alone that has already ended on the client, because its time was up or the player has finished it for free.
    const bool isUnderWay = building->state == BUILD_STATE_UPGRADING;
    if (bought) {
        // A bought upgrade is not finished when it is requested: until this answer, the record
        // keeps the usual end time and the running state.
        if (isUnderWay) end(*building, BUILD_STATE_UPGRADING_END);
        return;
    }
    if (isUnderWay) takeTimes(answer, buildingId, *building);
    notifyTutorial(buildingId, "up");
}

void FunBuildController::endDestroyBuild(Dictionary* answer) {
    const int buildingId = idOf(answer);
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return;
    takeQueue(answer);
    building->opType = BUILD_OPERATION_DESTROY;
    building->state = BUILD_STATE_DESTROY;
    building->updateTime = answer->intForKey("updateTime");
    // If the server's end is at 1000 and it is 700 now, 300 is stored. `startDestroyBuild` reads
    // this value for its choice of a queue and its estimate of the end.
    building->destroy_time = wholeNumber(building->updateTime - now());
    post("msg_check_time", Integer::create(buildingId));
}

// Moving buildings

void FunBuildController::OpenMoveBuild() {
    // Close the ring menu, which would cover buildings to choose from and could start a job on one of them.
    if (ImperialScene* city = ImperialScene::current()) city->closeRing();
    isMoving = true;
    post("msg_move_build", String::create("-1"));
}

void FunBuildController::SetMoveBuildPos(int plot) {
    // The order matters: the first plot is that of the building to move, the second is its
    // destination. The second choice opens the dialog for confirmation.
    movePlots.push_back(plot);
    if (movePlots.size() == 2) popups()->addPopupView(MoveBuildView::create());
    post("msg_move_build", String::create(std::to_string(plot)));
}

void FunBuildController::CancelLastSetPos() {
    // Only the destination can be taken back. The building stays chosen, and choosing another
    // destination opens the dialog again.
    if (movePlots.size() != 2) return;
    const int plot = movePlots.back();
    movePlots.pop_back();
    post("msg_cancel_last_move_build", String::create(std::to_string(plot)));
}

void FunBuildController::CancelMoveBuild() {
    isMoving = false;
    movePlots.clear();
    post("msg_cancel_build");
}

void FunBuildController::StartMoveBuild(int itemId, int gold) {
    const FunBuildInfo* building = movePlots.size() == 2 ? findBuilding(getBuildIdByPos(movePlots[0])) : nullptr;
    if (!building) return;
    // Keep the plots for the handler: the answer does not contain them, and the player may have left the move by then.
    const Ref<Dictionary> plots = rowOf({{"pos1", movePlots[0]}, {"pos2", movePlots[1]}});
    // Nothing is booked or changed before the answer, so a refusal only has to end the move mode.
    request::moveBuilding(building->uuid, movePlots[1], itemId, gold,
                          Outcome(this)
                              .granted([this, plots] {
                                  EndMoveBuild(plots);
                                  onMoveEnded();
                              })
                              .failed(&FunBuildController::onMoveEnded));
}

void FunBuildController::onMoveEnded() {
    if (UIComponent::exists()) hud()->cancelMoveBuild();
    if (isMoving) CancelMoveBuild();
}

void FunBuildController::EndMoveBuild(Dictionary* plots) {
    const int from = plots->intForKey("pos1"), to = plots->intForKey("pos2");
    const int ids[] = {getBuildIdByPos(from), getBuildIdByPos(to)};
    // If the building has left its plot in the meantime, there is nothing to move, and no item is
    // taken.
    if (!ids[0]) return;
    ToolInfo& item = items()->getToolInfoById(itemIds::moveBuilding);
    // A move paid with gold also gets here. The player then has no item, and the limit keeps the
    // count at 0 instead of −1.
    item.setCNT(std::max(0, item.getCNT() - 1));

    int newIds[] = {0, 0};
    std::vector<FunBuildInfo> records;
    std::vector<QueueInfo*> queues;
    for (int i = 0; i < 2; ++i) {
        FunBuildInfo* building = ids[i] ? findBuilding(ids[i]) : nullptr;
        if (!building) continue;
        building->pos = i == 0 ? to : from;
        // The new plot changes the id. With buildings on plots 5 and 9, the first gets the key for
        // 9 and the second the key for 5. If the destination is empty, the second pass is skipped
        // and its new id stays 0.
        building->itemId = newIds[i] = getBuildKey(building->type, building->pos);
        records.push_back(*building);
        // Find both queues by the old ids before any key changes. If two buildings of one type
        // change places, each gets the other's old id, and a later search could find the wrong
        // queue.
        queues.push_back(QueueController::find(QueueController::getInstance()->getQueueQidByKey(std::to_string(ids[i]))));
    }
    for (int id : ids) {
        // Remove both old records before storing the new ones. For two buildings of one type, the
        // new id of one is the old id of the other, so erasing later would delete a record just
        // stored. An id of 0 for an empty plot has no record to erase.
        buildingRecords().erase(id);
        data()->nextLevelList.erase(id);
    }
    for (std::size_t i = 0; i < records.size(); ++i) {
        buildingRecords()[records[i].itemId] = records[i];
        clearUpBuildingInfo(records[i].itemId);
        if (queues[i]) queues[i]->key = std::to_string(records[i].itemId);
    }
    post("msg_finish_move_build", rowOf({{"oldBuild1", ids[0]},
                                         {"oldBuild2", ids[1]},
                                         {"newBuild1", newIds[0]},
                                         {"newBuild2", newIds[1]},
                                         {"pos1", from},
                                         {"pos2", to}}));
}

// Opening land

bool FunBuildController::startOpenTile(int blockId, int gold) {
    const BuildingJob job = landJob(blockId);
    // An unknown block must be refused here, because `landJob` returns an empty job for it, which
    // forbids nothing.
    if (!bigTiles.count(blockId) || !mayStart(job, gold, true)) return false;
    Booking booking;
    booking.takeResources(job);
    request::unlockTile(blockId, gold, booking.undoUnlessDone().granted([blockId] { buildings()->endOpenTile(rowOf({{"id", blockId}})); }));
    requestBuildingsIfNeeded();
    return true;
}

void FunBuildController::endOpenTile(Dictionary* answer) {
    const int blockId = answer->intForKey("id");
    take(answer, "gold", data()->playerInfo.gold);
    const auto open = [](auto& land, int id) {
        // Land that is already open is skipped, so a repeated answer does not announce it twice.
        if (land.state == TILE_OPEN) return;
        land.open();
        post("msg_unlock_tile", Integer::create(id));
    };
    BigTileInfo& block = bigTiles[blockId];
    // Open the plots before their block, so that whoever receives the message about the block
    // finds its plots open.
    for (int plot : block.plots()) open(tiles[plot], plot);
    open(block, blockId);
}

}
