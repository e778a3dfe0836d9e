#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Controller of the player's queues: which are free, what they work on and when they end. The queue records are in the global model.
class QueueController : public Object {
public:
    /// Queue id that stands for "no queue". `getQueueQidByKey` and `getQueueQidByUuid` return 0 instead.
    static constexpr int none = 32767;
    /// Queue ids of the builders: the permanent ones, and two teams that the player has to unlock or rent.
    static constexpr int builders = 20000, secondBuilders = 21000, thirdBuilders = 21001;

    static QueueController* getInstance();
    static void purgeData();
    ~QueueController() override;

    // Keys, which identify what a queue is working on
    static int getQID(int) { return 0; }
    static std::string getKey(int itemId, int type) { return std::to_string(itemId * 100LL + type); }
    static int getItemId(const std::string& key) { return static_cast<int>(text::toLong(key) / 100); }

    // Look-ups. If several queues fit equally well, the one with the lowest id is found.
    /// Returns the queue with this id; null if there is none.
    static QueueInfo* find(int qid);
    /// Returns the id of the queue with this key; 0 if there is none.
    int getQueueQidByKey(const std::string& key) const;
    int getQueueQidByUuid(const std::string& uuid) const;
    double getFinishTimeByKey(const std::string& key) const;
    int getQueueNumByType(int type) const;
    /// Returns the id of a queue whose job has ended and whose result the player has yet to collect; `none` if there is none.
    int getCanRecQidByType(int type) const;
    /// Returns the id of the queue with this key or, if `key` is empty, of the busy queue that ends first. `none` if there is no such
    /// queue.
    int getMinTimeQidByType(int type, const std::string& key) const;
    /// Returns the id of a queue without a running job that stays open for at least this many seconds, as rented ones expire; `none` if
    /// there is none.
    int canMakeItemByType(int type, int seconds) const;
    bool checkQueueisOpen(int qid, int type) const;

    // Jobs
    /// Speeds up a job with an item, for gold or for free. `finishNow` also frees the queue on the client at once. Without `send`, which
    /// every caller sets, the server receives no request.
    void startCCDQueue(int qid, const std::string& itemId, bool finishNow, int gold, const std::string&, int eventKind, bool send,
                       const Outcome& outcome = {});
    /// Asks the server to finish the job for `price` gold. `eventKind` is for analytics only.
    void speedUpForGold(int qid, int price, int eventKind) { startCCDQueue(qid, "", false, price, "", eventKind, true); }
    void speedUpWithItem(int qid, const std::string& itemId, const Outcome& outcome) {
        startCCDQueue(qid, itemId, false, 0, "", 0, true, outcome);
    }
    void startCancelQueue(int qid);
    void rentQueue(int qid, int seconds, bool = false);
    /// Returns the price in gold for renting builders for this many seconds.
    static int rentPrice(int seconds);
    /// Marks the queue as free in the client's model; with `send`, which no caller sets, also reports it to the server.
    void startFinishQueue(int qid, bool send = false);
    /// Collects the finished soldiers or traps of a queue.
    void collectSolider(int qid, int buildingId);
    void autoHavestEquip(int qid, int buildingId);
    void autoHavestMateTool(int qid, int buildingId);
    /// Marks the queue as working on this building until `endTime`.
    void updateQueueInfo(int qid, double endTime, int buildingId);

    // Marches of the player, each of which has a queue
    /// Returns the id of the march's queue; `none` for an unknown march.
    int getMarchQueueQid(const std::string& marchUuid) const;
    void addMarchQueueInfo(const std::string& marchUuid);
    void updateMarchQueueInfo(const std::string& marchUuid) { addMarchQueueInfo(marchUuid); }
    /// Whether a march of the player, except carts, reinforcements and those to camps, fields and monsters, is on its way, there or back,
    /// or waits in a rally.
    bool checkMarchStatus() const;

    // The server's answers
    /// Adds or replaces the queues in the list "queue", except `QUEUE_AFFAIR`. Keeps all others.
    void initQueueData(Dictionary* state);
    void initLoginFinishQueues(Dictionary* state);
    /// Returns the uuid of a queue of this type whose job ended while the player was away. Unused in the game.
    std::string getLoginFinishQueueUuId(int type) const;
    void endCCDQueue(Dictionary* answer);
    void endCancelQueue(Dictionary* answer);
    void openQueue(Dictionary* queue);
    void endOpenQueue(Dictionary* answer);
    void endFinishQueue(Dictionary* answer);
    /// Updates a queue's times and, from "itemObj", its job. Returns the id of the building that the queue works on, if any.
    std::string addQueueInfo(Dictionary* queue, int key = 0);
    /// Copies a queue's new end time to the building, research or troops that it works on, and reschedules the device notification.
    void shorten(QueueInfo& queue);

    void removeQueue(int qid);
    void removeQueueByType(int type);
    void onEnterFrame(float seconds);

    // Device notifications, one for each job
    /// Reschedules the notifications with these settings.
    void ResetNoticeParam(int on, int sound);
    /// Reschedules the notifications with the player's saved settings.
    void planNotices();
    void planNotice(const QueueInfo& queue);
    void pushQueueNotify(int qid, int delay, const std::string& text);

private:
    static constexpr const char* placeholder = "999";
    QueueController();
    void endByTime(QueueInfo& queue);
    void finishBought(QueueInfo& queue);
    /// Returns the text of the notification for the end of the queue's job; "" for kinds of jobs without a notification.
    static std::string noticeText(const QueueInfo& queue);

    std::map<std::string, std::string> m_finishedAway;
};

inline QueueController* queues() { return QueueController::getInstance(); }

}
