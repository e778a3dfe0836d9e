#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/receive/account/InitDataParse.h"

// Ends jobs whose time is up, once per second, and schedules the device notifications.

namespace game {

namespace {
/// A job's device notification is cancelled this many seconds before the job ends, because the game is open and shows the end itself.
constexpr int lastSeconds = 2;
constexpr int shortJob = 60;

const FunBuildInfo* buildingOf(const QueueInfo& queue) {
    const auto& buildings = data()->buildingList;
    const auto found = buildings.find(text::toInt(queue.key));
    return queue.type == QUEUE_BUILDING && found != buildings.end() ? &found->second : nullptr;
}

/// Returns the notification category that the shell uses for this kind of queue.
std::string kindOf(int queueType) {
    switch (queueType) {
        case QUEUE_BUILDING: return "5";
        case QUEUE_RESEARCH: return "8";
        case QUEUE_INFANTRY:
        case QUEUE_CAVALRY:
        case QUEUE_ARCHERS:
        case QUEUE_SIEGE_ENGINES: return "6";
        case QUEUE_TRAPS: return "7";
        default: return "";
    }
}

int soundOfNotices() {
    for (const auto& setting : data()->pushSettings)
        if (setting->type == NoticesOfJobs) return setting->sound;
    return 1;
}
}

std::string QueueController::noticeText(const QueueInfo& queue) {
    if (queue.type == QUEUE_BUILDING) {
        const FunBuildInfo* building = buildingOf(queue);
        if (building && building->isBeingBuilt()) return lang(texts::buildingIsFinished, lang(building->name));
        return building && building->state == BUILD_STATE_UPGRADING ? lang(texts::buildingWasUpgraded, lang(building->name)) : "";
    }
    const std::string name = CCCommonUtils::getNameById(std::to_string(getItemId(queue.key)));
    if (queue.type == QUEUE_RESEARCH) return lang(texts::researchIsFinished, name);
    if (queue.type == QUEUE_TRAPS) return lang(texts::trapsAreFinished, name);
    return queue.type >= QUEUE_INFANTRY && queue.type <= QUEUE_SIEGE_ENGINES ? lang(texts::trainingIsFinished, name) : "";
}

void QueueController::onEnterFrame(float) {
    const int time = now();
    if (port()->cargoTime - time == 2) CCDevice::cancelNotice(PortActController::cargoNoticeId);
    auto& queues = data()->queueList;
    std::vector<int> busy;
    for (const auto& [qid, queue] : queues)
        if (!queue.isFree() && queue.key != placeholder) busy.push_back(qid);
    // Go through a copy of the ids, because ending a job may change the table of queues.
    for (int qid : busy) {
        QueueInfo* queue = find(qid);
        if (!queue) continue;
        if (time >= queue->updateTime)
            endByTime(*queue);
        else if (queue->updateTime - time <= lastSeconds)
            CCDevice::cancelNotice(qid);
    }
}

void QueueController::endByTime(QueueInfo& queue) {
    if (InitDataParse::isExpected()) return;
    queue.canHelp = true;
    switch (queue.type) {
        // `FunBuildController` ends these jobs.
        case QUEUE_BUILDING: break;
        // Don't free the queues of these jobs yet: the player first has to collect the result.
        case QUEUE_INFANTRY:
        case QUEUE_CAVALRY:
        case QUEUE_ARCHERS:
        case QUEUE_SIEGE_ENGINES:
        case QUEUE_TRAPS:
        case QUEUE_FORGE:
        case QUEUE_WORKSHOP: break;
        case QUEUE_HEALING:
            armies()->startFinishHospital(queue.uuid);
            startFinishQueue(queue.qid);
            break;
        case QUEUE_RESEARCH:
            // Wait until the log-in has brought the research levels, because the new level is calculated from the old one.
            if (!data()->scienceInfo.isStateKnown) break;
            research()->doFinishScience(getItemId(queue.key), queue.uuid);
            startFinishQueue(queue.qid);
            break;
        default: queue.key.clear(); post("msg_queue_remove");
    }
}

void QueueController::pushQueueNotify(int qid, int delay, const std::string& text) {
    if (text.empty() || !CCCommonUtils::isPushNotify(NoticesOfJobs)) return;
    const QueueInfo* queue = find(qid);
    CCDevice::pushNotice(qid, delay, text, std::to_string(soundOfNotices()), queue ? kindOf(queue->type) : "");
}

void QueueController::planNotice(const QueueInfo& queue) {
    // After a speed-up or an ally's help, the job may already have ended.
    if (const int left = queue.updateTime - now(); left > lastSeconds) pushQueueNotify(queue.qid, left, noticeText(queue));
}

void QueueController::planNotices() { ResetNoticeParam(CCCommonUtils::isPushNotify(NoticesOfJobs), soundOfNotices()); }

void QueueController::ResetNoticeParam(int on, int sound) {
    const int time = now();
    for (const auto& [qid, queue] : data()->queueList) {
        CCDevice::cancelNotice(qid);
        if (on != 1 || queue.isFree() || queue.key == placeholder || queue.updateTime - time <= shortJob) continue;
        const std::string text = noticeText(queue);
        if (!text.empty()) CCDevice::pushNotice(qid, queue.updateTime - time, text, std::to_string(sound), kindOf(queue.type));
    }
}

}
