/*
 * Sends the player's wishes for queues to the server and applies the server's answers to the
 * global queue table and to whatever each queue works on. A queue's `key` links the two: it is the
 * building id for construction, and otherwise holds the item id and queue type. Ordinary speed-ups
 * and cancellations change the model only when the answer arrives, in `endCCDQueue` or
 * `endCancelQueue`, while finishing at once and collecting free the queue immediately. Freeing
 * goes through `startFinishQueue`, which clears the key, so code that needs the key has to read it
 * first.
 */
#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/city/QueueCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/request/city.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/YesNoDialog.h"

// Changes of the queues: the player's requests and the server's answers.

namespace game {

namespace {
constexpr int goldStep = 50, mostGoldSteps = 10;

// A range check, so the soldier types and QUEUE_TRAPS have to stay together in the enumeration.
// `endCancelQueue` also uses the distance from QUEUE_INFANTRY as an index.
bool isTraining(int type) { return type >= QUEUE_INFANTRY && type <= QUEUE_TRAPS; }
bool isAffair(int type) { return type == QUEUE_AFFAIR || type == QUEUE_AFFAIR2; }

// The countdown of affairs is kept per panel in `AffairsController`, so changing the queue alone
// would leave the panel with its old time.
void endAffairsAt(int time, int queueType) {
    const int panel = queueType == QUEUE_AFFAIR ? AffairsController::OwnPanel : AffairsController::AlliancePanel;
    AffairsController::getInstance()->changeCDTime(data()->changeTime(time), panel);
}

/// Returns the kind of soldier or trap that the queue makes; null for other jobs.
ArmyInfo* kindOf(const QueueInfo& queue) {
    // The look-up runs for every type, but its result counts only for training and traps, because
    // the number in another job's key does not name a soldier. The pointer leads into the global
    // table, so callers can set `finishTime` through it directly.
    auto& table = queue.type == QUEUE_TRAPS ? data()->fortList : data()->armyList;
    const auto found = table.find(std::to_string(QueueController::getItemId(queue.key)));
    return isTraining(queue.type) && found != table.end() ? &found->second : nullptr;
}

// Rounds up to whole periods, because a part of a period can't be rented: with a period of 100
// seconds, 250 seconds make 3. Without a configured period, the rental counts as one, which also
// avoids a division by zero.
int spansOf(int rentSeconds) {
    const int span = buildings()->constants.rentSeconds;
    return span > 0 ? static_cast<int>(std::ceil(static_cast<double>(rentSeconds) / span)) : 1;
}

/// Rents a queue for several periods, one request after another, because each request buys one period.
void rentSpans(int qid, int spans) {
    // The next request is sent only from the `granted` callback of the one before. Three periods
    // thus run as 3, 2, 1, and a refusal ends the chain but keeps the periods already bought.
    request::rentQueue(qid, Outcome().granted([qid, spans] {
        if (spans > 1) rentSpans(qid, spans - 1);
    }));
}

// Compares levels first, so that an answer with a level the client already has doesn't complete
// the research a second time.
void takeResearch(Dictionary* job) {
    if (job && job->intForKey("level") > research()->getScienceLevel(job->intForKey("itemId"))) research()->doRetFinishScience(job);
}

/// Stores the amounts of resources after a refund, and shows the refund flying out of the building, unless `building` is 0.
void takeRefund(Dictionary* resources, int building) {
    if (!resources) return;
    // This has to be a copy, because the next line overwrites the amounts. The refund is the
    // difference: 100 wood before and 130 after let 30 fly out. Without a city scene the amounts
    // are still stored, just not animated.
    const ResourceInfo before = data()->resourceInfo;
    data()->resourceInfo.setResourceData(resources);
    for (ResourceType type : {ResourceType::Food, ResourceType::Wood, ResourceType::Stone, ResourceType::Iron}) {
        const int back = minus(data()->resourceInfo.amount(type), before.amount(type));
        ImperialScene* city = ImperialScene::current();
        if (city && building && back > 0) city->onFlyOutPut(building, back, static_cast<int>(type));
    }
}

/// Called after a job was stopped. If the city has completed the job in the meantime, requests the building's true state.
void bringBackToWhatWasStopped(int buildingId) {
    FunBuildInfo* building = findBuilding(buildingId);
    // If there is no building, its demolition has ended in the meantime: request the whole state to bring it back.
    if (!building) return InitDataParse::ask();
    // In these two states the building already shows that its job was stopped, so there is nothing
    // to correct. Any other state means that it has moved on and needs the server's word.
    if (building->state == BUILD_STATE_CANCEL || building->state == BUILD_STATE_CANCEL_CREATE) return;
    building->awaitingServer = true;
    buildings()->onCreateOrUpError();
}

// The order of the checks decides the kind of request. Gold comes first, even if an item is given.
// Without gold, `finishNow` or an empty item id makes it a free speed-up, and only an item without
// `finishNow` is sent as an item speed-up.
void askForSpeedUp(const QueueInfo& queue, const std::string& itemId, bool finishNow, int gold, const Outcome& outcome) {
    const int id = text::toInt(queue.uuid);
    if (gold > 0)
        request::speedUpForGold(id, gold, itemId, outcome);
    else if (finishNow || itemId.empty())
        request::speedUpForFree(id, itemId, outcome);
    else
        request::speedUpWithItem(id, itemId, outcome);
}
}

// The player's requests

void QueueController::startCCDQueue(int qid, const std::string& itemId, bool finishNow, int gold, const std::string&, int eventKind,
                                    bool send, const Outcome& outcome) {
    const QueueInfo* queue = find(qid);
    if (!queue) return;
    if (send) askForSpeedUp(*queue, itemId, finishNow, gold, outcome);
    // Frees the queue before the answer arrives. `endCCDQueue` then finds it free and stops after
    // taking over the gold, the times and, for research, the level.
    if (finishNow) startFinishQueue(qid);
    // Analytics gets the price in steps of 50 gold, rounded up and capped at 10: 120 gold is step
    // 3, and everything from 451 gold is step 10.
    if (gold > 0)
        FBUtilies::appEventSpeedUp(buildings()->getMainCityLv(), data()->playerInfo.level, eventKind,
                                   std::min(mostGoldSteps, (gold + goldStep - 1) / goldStep));
}

void QueueController::startCancelQueue(int qid) {
    const QueueInfo* queue = find(qid);
    if (!queue) return;
    Outcome outcome;
    // The building id is copied into the callback now, because `endCancelQueue` clears the key, so
    // it can't be relied on when the callback runs.
    if (queue->type == QUEUE_BUILDING) outcome.granted([id = text::toInt(queue->key)] { bringBackToWhatWasStopped(id); });
    request::cancelQueue(text::toInt(queue->uuid), outcome);
}

int QueueController::rentPrice(int seconds) { return spansOf(seconds) * buildings()->constants.rentGold; }

void QueueController::rentQueue(int qid, int seconds, bool) {
    // Checks the price of all periods together, since each is bought by its own request and the
    // gold could otherwise run out halfway.
    if (!affords(rentPrice(seconds))) return;
    if (!find(qid)) return;
    rentSpans(qid, spansOf(seconds));
}

// Keeps the uuid, type and item id, and clears only what belongs to the running job. Callers have
// to take what they need from the key beforehand.
void QueueController::startFinishQueue(int qid, bool send) {
    QueueInfo* queue = find(qid);
    if (!queue) return;
    queue->updateTime = queue->startTime = 0;
    queue->key.clear();
    // Resets the flag for the next job, which allies may help again.
    queue->canHelp = true;
    CCDevice::cancelNotice(qid);
    // Read before the messages go out, so that nothing after them depends on the queue still being
    // in the table.
    const bool isBuilding = queue->type == QUEUE_BUILDING;
    if (send) (new QueueFinishCommand(queue->uuid))->sendAndRelease();
    post("msg_queue_remove", Integer::create(qid));
    if (isBuilding) post("msg_refreash_build_upgrade");
}

void QueueController::collectSolider(int qid, int buildingId) {
    const QueueInfo* queue = find(qid);
    if (!queue) return;
    static const std::map<int, const char*> sounds{{QUEUE_INFANTRY, "harvest_infantry"},
                                                   {QUEUE_CAVALRY, "harvest_cavalryman"},
                                                   {QUEUE_ARCHERS, "harvest_bowman"},
                                                   {QUEUE_SIEGE_ENGINES, "harvest_chariot"}};
    const auto sound = sounds.find(queue->type);
    playSound(sound == sounds.end() ? "harvest_soldier" : sound->second);
    // For other types only the sound is played, and the queue stays as it is.
    if (!isTraining(queue->type)) return;
    // The key holds the item id times 100 plus the type, so 400201 gives item 4002.
    const std::string kind = std::to_string(getItemId(queue->key));
    if (queue->type == QUEUE_TRAPS)
        armies()->startFinishFort(kind, queue->uuid);
    else
        armies()->startFinishForce(kind, queue->uuid, buildingId);
    // Comes last, because it clears the key that tells which kind was made. It doesn't wait for
    // the server's answer.
    startFinishQueue(qid);
}

void QueueController::autoHavestEquip(int qid, int buildingId) {
    const QueueInfo* queue = find(qid);
    // A free queue has nothing to collect, so a repeated call does nothing.
    if (!queue || queue->isFree()) return;
    startFinishQueue(qid);
    post("msg_remove_state", Integer::create(buildingId));
}

void QueueController::autoHavestMateTool(int qid, int buildingId) {
    // Has to come before `autoHavestEquip`, which frees the queue; after that, this check would
    // fail and the tool would not be requested.
    if (const QueueInfo* queue = find(qid); queue && !queue->isFree()) items()->getMakeTool(queue->uuid);
    autoHavestEquip(qid, buildingId);
}

void QueueController::updateQueueInfo(int qid, double endTime, int buildingId) {
    QueueInfo* queue = find(qid);
    if (!queue) return;
    queue->key = std::to_string(buildingId);
    queue->startTime = now();
    queue->updateTime = worldSeconds(endTime);
    // The digits above the last three of a building id are the kind of building: 400012 gives 400.
    if (queue->type == QUEUE_BUILDING) queue->itemId = buildingId / 1000;
    post("msg_queue_add");
}

// The server's answers

void QueueController::openQueue(Dictionary* news) {
    const QueueInfo* queue = find(news->intForKey("qid"));
    // Keep the key of an existing queue, because its running job goes on.
    if (queue)
        addQueueInfo(news, text::toInt(queue->key));
    else
        data()->queueList[news->intForKey("qid")] = QueueInfo(news);
    post("msg_queue_remove");
}

void QueueController::endOpenQueue(Dictionary* answer) {
    if (!answer->has("errorCode")) openQueue(answer);
}

// Doesn't free the queue, because `startFinishQueue` did so before it sent the report.
void QueueController::endFinishQueue(Dictionary* answer) {
    if (!answer->has("errorCode") && find(answer->intForKey("qid"))) CCDevice::cancelNotice(answer->intForKey("qid"));
}

std::string QueueController::addQueueInfo(Dictionary* news, int key) {
    // Correct even one second, so that a new job never has more than its full time left.
    world()->catchUp(news->intForKey("startTime"), 1);
    const int type = news->intForKey("type");
    // Creates an empty record for an unknown id. Its uuid is empty, so it doesn't count as running
    // and is filled from the answer below, except for QUEUE_AFFAIR.
    QueueInfo& queue = data()->queueList[news->intForKey("qid")];
    // A running queue keeps its record and gets only new times and job data. Replacing it would
    // lose fields that the answer may not repeat.
    const bool isRunning = !queue.uuid.empty() && queue.updateTime;
    if (!isRunning && type != QUEUE_AFFAIR) queue = QueueInfo(news);
    // Zero or less leaves the known end time in place.
    if (news->intForKey("endTime") > 0) queue.endTime = news->intForKey("endTime");
    queue.updateTime = std::max(0, news->intForKey("updateTime"));
    queue.startTime = std::max(0, news->intForKey("startTime"));
    if (news->has("isHelped")) queue.canHelp = news->intForKey("isHelped") == 0;

    std::string result;
    if (const Dictionary* job = news->dictForKey("itemObj")) {
        queue.itemId = job->intForKey("itemId");
        if (type != QUEUE_BUILDING) {
            queue.key = getKey(queue.itemId, type);
            post("msg_queue_add");
        } else if (queue.itemId) {
            // Has to come before `planNotice`, whose text depends on the building's state.
            buildings()->pushBuildQueue(job);
            result = queue.key = std::to_string(FunBuildController::getBuildKey(queue.itemId, job->intForKey("pos")));
        } else {
            // Building news without an item means that no construction is running, so the queue
            // has to lose its key.
            queue.key.clear();
        }
        // Planned only now, because the text of the notification is derived from the key set
        // above.
        if (!queue.isFree()) planNotice(queue);
    }
    // A key from the caller wins over the one from "itemObj". `openQueue` relies on this to keep
    // the running job.
    if (key) result = queue.key = std::to_string(key);
    return result;
}

void QueueController::endCCDQueue(Dictionary* answer) {
    QueueInfo* queue = find(answer->intForKey("qid"));
    if (answer->has("errorCode") || !queue) return;
    take(answer, "remainGold", data()->playerInfo.gold);
    queue->updateTime = answer->intForKey("updateTime");
    queue->startTime = answer->intForKey("startTime");
    // Update the research level before the check for a free queue: research that was finished at once has already freed its queue.
    if (queue->type == QUEUE_RESEARCH && (queue->isFree() || answer->boolForKey("finished"))) takeResearch(answer->dictForKey("itemObj"));
    // The job was already finished on the client, so its building or troops must not be changed
    // again.
    if (queue->isFree()) return;
    if (answer->boolForKey("finished"))
        finishBought(*queue);
    else
        shorten(*queue);
}

void QueueController::finishBought(QueueInfo& queue) {
    queue.canHelp = true;
    // The key is left alone here, so a queue with something to collect still counts as busy and
    // `collectSolider` can still read the kind from it.
    queue.updateTime = queue.startTime = 0;
    CCDevice::cancelNotice(queue.qid);
    if (isTraining(queue.type) || queue.type == QUEUE_FORGE || queue.type == QUEUE_WORKSHOP) {
        // Don't free the queue yet: the finished troops or items wait in it until the player collects them.
        post("msg_queue_remove");
        if (queue.type == QUEUE_WORKSHOP)
            post("msg_quick_troops", String::create(std::to_string(buildings()->getMaxLvBuildByType(FUN_BUILD_WORKSHOP)) + ";0"));
        return;
    }
    // Copied first, because clearing the key on the next line would lose the building id.
    const int building = text::toInt(queue.key), type = queue.type, qid = queue.qid;
    queue.key.clear();
    if (type == QUEUE_BUILDING) {
        notifyTutorial("BU_%d_cd", building / 1000);
        post("msg_queue_remove", Integer::create(qid));
        return;
    }
    if (type == QUEUE_HEALING) armies()->setTreatEndTime(0);
    // One second in the past, so that the panel's countdown has already run out.
    if (isAffair(type)) endAffairsAt(now() - 1, type);
    post("msg_queue_remove");
}

// The end time is held twice, in the queue and in what it works on, and both have to agree.
// `updateTime` must therefore be set before this is called.
void QueueController::shorten(QueueInfo& queue) {
    if (queue.type == QUEUE_BUILDING) {
        FunBuildInfo& building = buildings()->getFunbuildById(text::toInt(queue.key));
        building.updateTime = queue.updateTime;
    } else if (ArmyInfo* kind = kindOf(queue)) {
        kind->finishTime = queue.updateTime;
    } else if (queue.type == QUEUE_HEALING) {
        armies()->setTreatEndTime(queue.updateTime);
    } else if (queue.type == QUEUE_RESEARCH) {
        if (ScienceItemInfo* science = data()->scienceInfo.find(getItemId(queue.key))) science->endTime = queue.updateTime;
    } else if (isAffair(queue.type)) {
        endAffairsAt(queue.updateTime, queue.type);
    }
    // Cancelled separately, because `planNotice` schedules nothing if two seconds or less are left
    // or the job has no text. The notification for the old end time would then still appear.
    CCDevice::cancelNotice(queue.qid);
    planNotice(queue);
    post("msg_queue_time_update");
}

void QueueController::endCancelQueue(Dictionary* answer) {
    const Dictionary* news = CCCommonUtils::castDict(answer->objectForKey("queue"));
    const int qid = news->intForKey("qid"), type = news->intForKey("type");
    const QueueInfo* queue = find(qid);
    if (answer->has("errorCode") || !queue) return;

    if (const Array* goods = answer->arrayForKey("goods"))
        for (Object* item : *goods) items()->pushAddTool(CCCommonUtils::castDict(item));
    std::string title, note = lang(texts::resourcesPartlyReturned);
    int building = 0;
    CCDevice::cancelNotice(qid);
    if (type == QUEUE_BUILDING) {
        building = text::toInt(queue->key);
        // The title depends on the state before the cancellation, so it is chosen before
        // `cancelBuildState` is called.
        const FunBuildInfo& site = buildings()->getFunbuildById(building);
        title = lang(site.isBeingBuilt() ? texts::cancelBuilding : texts::cancelUpgrade);
        if (site.state == BUILD_STATE_DESTROY) {
            title = lang("client.stopDemolition");
            note = lang("client.buildingIsKept");
        }
        buildings()->cancelBuildState(building);
    } else if (type == QUEUE_RESEARCH) {
        building = buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE);
        title = lang(texts::cancelResearch);
        if (ScienceItemInfo* science = data()->scienceInfo.find(getItemId(queue->key))) science->endTime = 0;
        post("msg_science_cell_state");
    } else if (type == QUEUE_HEALING) {
        building = buildings()->getMaxLvBuildByType(FUN_BUILD_HOSPITAL);
        title = lang(texts::cancelHealing);
        armies()->cancelTreate();
    } else if (ArmyInfo* kind = kindOf(*queue)) {
        // Indexed by the distance from QUEUE_INFANTRY, so the order has to match the queue types:
        // distance 0 is the barracks and distance 4, for traps, the wall.
        static constexpr int homes[] = {FUN_BUILD_BARRACKS, FUN_BUILD_STABLE, FUN_BUILD_ARCHERY_RANGE, FUN_BUILD_SIEGE_YARD,
                                        FUN_BUILD_WALL};
        building = buildings()->getMaxLvBuildByType(homes[type - QUEUE_INFANTRY]);
        title = lang(type == QUEUE_TRAPS ? texts::cancelTraps : texts::cancelTraining);
        kind->finishTime = 0;
    }
    // `building` is still 0 for jobs without a branch above. Their refund is stored, but neither
    // flying resources nor a hint is shown.
    takeRefund(answer->dictForKey("resource"), building);
    if (building) {
        const std::string picture = buildings()->getFunbuildById(building).pic + "_" + std::to_string(data()->cityStyle) + ".png";
        CCCommonUtils::flyHint(picture, title, note);
    }
    // Only now may the key be cleared, since the branches above used it to find the building,
    // research or troops.
    startFinishQueue(qid);
}

}
