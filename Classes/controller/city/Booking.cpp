#include "Classes/controller/city/Booking.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"

namespace game {

namespace {
int s_bookings = 0;
}

Booking::Booking() : number(++s_bookings), m_resourceNews(data()->resourceInfo.news) {}

Booking::Booking(int buildingId, FunBuildInfo& present) : Booking() {
    this->buildingId = buildingId;
    m_building = present;
    present.bookings.push_back(number);
}

void Booking::takeResources(const BuildingJob& job) {
    ResourceInfo& held = data()->resourceInfo;
    for (const BuildingJob::Need& need : job.resources) {
        const auto type = static_cast<ResourceType>(need.id);
        m_resources[type] = std::min(need.needed, held.amount(type));
        held.spend(type, need.needed);
    }
    post("city_resources_update");
}

void Booking::takeItems(const BuildingJob& job) {
    for (const BuildingJob::Need& need : job.items) {
        const int count = std::min(need.needed, need.held);
        if (count > 0 && ToolController::getInstance()->useTool(need.id, count, false, false)) items[need.id] = count;
    }
}

void Booking::useQueue(int qid, double endTime) {
    if (QueueInfo* free = QueueController::find(qid)) {
        queue = *free;
        // Let the player ask the alliance for help, because nobody has asked for this job yet.
        free->canHelp = true;
    }
    queues()->updateQueueInfo(qid, endTime, buildingId);
}

void Booking::refund() const {
    ResourceInfo& held = data()->resourceInfo;
    for (const auto& [type, amount] : m_resources) held.refund(type, amount, m_resourceNews);
    for (const auto& [id, count] : items) {
        ToolInfo& item = ToolController::getInstance()->getToolInfoById(id);
        item.setItemCnt(item.getCNT() + count);
    }
    FunBuildInfo* present = findBuilding(buildingId);
    // The building's record lists its bookings. If this one is missing, the refusal of an earlier job or a new building list has
    // already replaced the record, so do not restore the old one.
    if (present && std::count(present->bookings.begin(), present->bookings.end(), number))
        undo(*present);
    else if (present)
        lengthenAgain(*present);
    buildings()->isJobRequested = false;
    post("city_resources_update");
    if (!items.empty()) post("msg.tool.change");
    post("msg_queue_remove");
    post("msg_refreash_build_upgrade");
    buildings()->onCreateOrUpError();
}

void Booking::undo(FunBuildInfo& present) const {
    QueueInfo* used = queue ? QueueController::find(queue->qid) : nullptr;
    if (used) *used = *queue;
    data()->playerInfo.buildingPower += (m_building ? m_building->power : 0) - present.power;
    if (m_building) {
        present = *m_building;
        // The state `BUILD_STATE_CANCEL` lasts until the city's next tick, which removes the sign of the job.
        if (present.state == BUILD_STATE_NORMAL) present.state = BUILD_STATE_CANCEL;
        present.awaitingServer = true;
    } else {
        present.state = BUILD_STATE_REMOVE;
        present.power = 0;
    }
    if (used && !used->isFree()) queues()->planNotice(*used);
    buildings()->clearUpBuildingInfo(buildingId);
}

// Called if the building's record was replaced before the server refused the request. After a speed-up, the
// queue's start and end and the new record's end are still too early, so this function adds the saved seconds again.
void Booking::lengthenAgain(FunBuildInfo& present) const {
    QueueInfo* used = queue ? QueueController::find(queue->qid) : nullptr;
    if (!used || used->key != queue->key) return;
    used->updateTime += shortened;
    used->startTime += shortened;
    present.updateTime += shortened;
}

Outcome Booking::undoUnlessDone(Outcome outcome) const {
    return outcome.failed([booking = *this] { booking.refund(); });
}

}
