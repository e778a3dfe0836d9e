/*
 * Searches and updates the queue records, which live in data()->queueList under their qid and
 * therefore outlast this controller. The log-in step first discards old records and then reads the
 * new list, while the searches pick a record by key, uuid or type. Searches by key or uuid return
 * 0 if nothing fits; those that look for a queue of a type return `none`. Times are compared with
 * now(), so a job can be over while its record still exists.
 */
#include "Classes/controller/city/QueueController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/effects.h"
#include "engine/run/Scheduler.h"

// The queue records: searches, and the state from the log-in.

namespace game {

namespace {
QueueController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&QueueController::purgeData);

std::map<int, QueueInfo>& queueRecords() { return data()->queueList; }

// If the state has no "queue" list, the existing records are kept. Erasing must come first,
// because initQueueData() only adds and overwrites.
const InitStepEntry s_queues(23, [](Dictionary* state) {
    // The log-in state lists all queues except those of marches. Later lists may contain only some of them.
    for (auto it = queueRecords().begin(); state->arrayForKey("queue") && it != queueRecords().end();)
        it = it->second.isOfMarch() ? std::next(it) : queueRecords().erase(it);
    queues()->initQueueData(state);
    queues()->initLoginFinishQueues(state);
});

/// Returns the id of the first queue for which `fits` returns true; `otherwise` if there is none.
template <class Condition>
int first(Condition fits, int otherwise) {
    // The map is ordered by qid, so the lowest fitting one wins: of queues 3 and 7, it returns 3.
    for (const auto& [qid, queue] : queueRecords())
        if (fits(queue)) return qid;
    return otherwise;
}

void tellOfChange() { post("msg_queue_remove"); }
}

QueueController* QueueController::getInstance() {
    if (!s_instance) s_instance = new QueueController;
    return s_instance;
}

void QueueController::purgeData() {
    // Release the instance instead of deleting it, as it is reference-counted. The next
    // getInstance() creates and schedules a new one.
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

QueueController::QueueController() { scheduler()->schedule(this, &QueueController::onEnterFrame, 1); }

QueueController::~QueueController() = default;

// The pointer leads into the map and is valid until that record is erased. It is null for an
// unknown qid.
QueueInfo* QueueController::find(int qid) {
    const auto found = queueRecords().find(qid);
    return found == queueRecords().end() ? nullptr : &found->second;
}

// Finding queues

int QueueController::getQueueQidByKey(const std::string& key) const {
    return first([&](const QueueInfo& queue) { return queue.key == key; }, 0);
}

int QueueController::getQueueQidByUuid(const std::string& uuid) const {
    return first([&](const QueueInfo& queue) { return queue.uuid == uuid; }, 0);
}

double QueueController::getFinishTimeByKey(const std::string& key) const {
    const int qid = getQueueQidByKey(key);
    // The check keeps at() from throwing when no queue has the key.
    return qid >= 1 ? queueRecords().at(qid).updateTime : 0;
}

// Counts the queues of this type whose jobs are still running.
int QueueController::getQueueNumByType(int type) const {
    const int time = now();
    return static_cast<int>(std::count_if(queueRecords().begin(), queueRecords().end(), [&](const auto& each) {
        const QueueInfo& queue = each.second;
        return queue.type == type && queue.key != placeholder && !queue.isFree() && queue.updateTime > time;
    }));
}

int QueueController::getCanRecQidByType(int type) const {
    // Count a job as ended one second early, because the server's clock may be a little ahead.
    const int time = now() + 1;
    // With updateTime 1000, a queue is found from 999 on. At 999, getQueueNumByType() still counts
    // it as running too.
    return first(
        [&](const QueueInfo& queue) {
            return queue.type == type && queue.key != placeholder && !queue.isFree() && time >= queue.updateTime;
        },
        none);
}

// With a key, returns the queue of this type that has it, or `none`, never another queue. With an
// empty key, returns the one that ends first; among equals, the lowest qid.
int QueueController::getMinTimeQidByType(int type, const std::string& key) const {
    const int time = now();
    const QueueInfo* earliest = nullptr;
    for (const auto& [qid, queue] : queueRecords()) {
        if (queue.type != type || queue.key == placeholder || (queue.isFree() && queue.updateTime <= time)) continue;
        if (!key.empty() && queue.key == key) return qid;
        if (!earliest || queue.updateTime < earliest->updateTime) earliest = &queue;
    }
    return key.empty() && earliest ? earliest->qid : none;
}

// Finds a queue that can take a job of `seconds`. An endTime of 0 sets no limit; otherwise the job
// must fit into the time left: with endTime 5000 at 4000, a job of 1000 seconds fits, one of 1001
// does not.
int QueueController::canMakeItemByType(int type, int seconds) const {
    const int time = now();
    return first(
        [&](const QueueInfo& queue) {
            return queue.type == type && queue.key != placeholder && (queue.isFree() || queue.updateTime <= time) &&
                   (queue.endTime == 0 || queue.endTime - time >= seconds) && checkQueueisOpen(queue.qid, type);
        },
        none);
}

bool QueueController::checkQueueisOpen(int qid, int type) const {
    if (qid == builders) return true;
    // Completed research opens builders' queues permanently, and renting opens them for a time. Both are stored as the same effect in
    // separate tables: use the higher value.
    const auto valueIn = [](const auto& values) {
        const auto value = values.find(effects::Builders);
        return value == values.end() ? 0 : static_cast<float>(value->second);
    };
    // The values are not added up: 100 in both tables stays 100 and opens only the second
    // builders, while 200 in either opens the third as well.
    const float opened = std::max(valueIn(data()->effectValues), valueIn(data()->pushedEffects));
    if (qid == secondBuilders) return opened >= 100;
    if (qid == thirdBuilders) return opened >= 200;
    // Further building queues count as closed, and queues of other types are always open.
    return type != QUEUE_BUILDING;
}

// The log-in data

void QueueController::initQueueData(Dictionary* state) {
    // Replaces records with the same qid and keeps those not listed, so a partial list is fine.
    // Queues of type QUEUE_AFFAIR are skipped.
    const Array* list = state->arrayForKey("queue");
    if (!list) return;
    for (unsigned i = 0; i < list->count(); ++i) {
        Dictionary* data = list->dictAt(i);
        if (!data || data->intForKey("type") == QUEUE_AFFAIR) continue;
        const QueueInfo queue(data);
        queueRecords()[queue.qid] = queue;
    }
    tellOfChange();
}

void QueueController::initLoginFinishQueues(Dictionary* state) {
    const Array* list = state->arrayForKey("finishedQueue");
    if (!list) return;
    // Earlier entries are dropped only when a new list has come.
    m_finishedAway.clear();
    for (unsigned i = 0; i < list->count(); ++i)
        if (const Dictionary* data = list->dictAt(i)) m_finishedAway[data->stringForKey("qUuid")] = data->stringForKey("itemId");
}

// A finished queue counts only while a record with its uuid exists, because the type is read from
// there.
std::string QueueController::getLoginFinishQueueUuId(int type) const {
    for (const auto& [uuid, itemId] : m_finishedAway) {
        const int qid = getQueueQidByUuid(uuid);
        if (qid > 0 && queueRecords().at(qid).type == type) return uuid;
    }
    return "";
}

void QueueController::removeQueue(int qid) {
    if (queueRecords().erase(qid)) tellOfChange();
}

// Keeps the records but ends their jobs: with updateTime 0, getQueueNumByType() no longer counts
// them. Unlike removeQueue(), it posts no message.
void QueueController::removeQueueByType(int type) {
    for (auto& [qid, queue] : queueRecords())
        if (queue.type == type) queue.updateTime = 0;
}

}
