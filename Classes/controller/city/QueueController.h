#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// The player's queues: which are free, what they work on, what ends them. The records are the global model's.
class QueueController : public Object {
public:
    /// The answer of searches that find no queue.
    static constexpr int none = 32767;
    /// The builders, by queue id: those who are always there, and two teams that have to be won.
    static constexpr int builders = 20000, secondBuilders = 21000, thirdBuilders = 21001;

    static QueueController* getInstance();
    static void purgeData();
    ~QueueController() override;

    // Keys tell what a queue is busy with
    static int getQID(int) { return 0; }
    static std::string getKey(int itemId, int type) { return std::to_string(itemId * 100LL + type); }
    static int getItemId(const std::string& key) { return static_cast<int>(text::toLong(key) / 100); }

    // Searches, in the order of queue ids
    /// Null when there is none.
    static QueueInfo* find(int qid);
    /// 0 when there is none.
    int getQueueQidByKey(const std::string& key) const;
    int getQueueQidByUuid(const std::string& uuid) const;
    double getFinishTimeByKey(const std::string& key) const;
    int getQueueNumByType(int type) const;
    /// A job that has ended and waits to be collected.
    int getCanRecQidByType(int type) const;
    /// The queue that holds the key; without a key the busy one that ends first.
    int getMinTimeQidByType(int type, const std::string& key) const;
    /// A free queue that stays usable for so long.
    int canMakeItemByType(int type, int seconds) const;
    bool checkQueueisOpen(int qid, int type) const;

    // Jobs
    /// Speeds a job up with an item, for gold or for free; `finishNow` also ends it here at once. Without `send` the server
    /// is not asked.
    void startCCDQueue(int qid, const std::string& itemId, bool finishNow, int gold, const std::string&, int eventKind, bool send,
                       const Outcome& outcome = {});
    /// Ends the job now. What kind it is tells the analysis.
    void speedUpForGold(int qid, int price, int eventKind) { startCCDQueue(qid, "", false, price, "", eventKind, true); }
    void speedUpWithItem(int qid, const std::string& itemId, const Outcome& outcome) {
        startCCDQueue(qid, itemId, false, 0, "", 0, true, outcome);
    }
    void startCancelQueue(int qid);
    void rentQueue(int qid, int seconds, bool = false);
    /// Gold for so long a rent of builders.
    static int rentPrice(int seconds);
    /// Frees the queue here.
    void startFinishQueue(int qid, bool send = false);
    /// Soldiers or traps that are ready.
    void collectSolider(int qid, int buildingId);
    void autoHavestEquip(int qid, int buildingId);
    void autoHavestMateTool(int qid, int buildingId);
    /// The queue works on that building until then.
    void updateQueueInfo(int qid, double endTime, int buildingId);

    // The player's marches show as queues
    /// `none` for a march that nobody knows.
    int getMarchQueueQid(const std::string& marchUuid) const;
    void addMarchQueueInfo(const std::string& marchUuid);
    void updateMarchQueueInfo(const std::string& marchUuid) { addMarchQueueInfo(marchUuid); }
    /// Whether soldiers are on their way to or from another player or the throne.
    bool checkMarchStatus() const;

    // The server's answers
    void initQueueData(Dictionary* state);
    void initLoginFinishQueues(Dictionary* state);
    /// A queue of this type whose job ended while the player was away; "" when there is none.
    std::string getLoginFinishQueueUuId(int type) const;
    void endCCDQueue(Dictionary* answer);
    void endCancelQueue(Dictionary* answer);
    void openQueue(Dictionary* queue);
    void endOpenQueue(Dictionary* answer);
    void endFinishQueue(Dictionary* answer);
    /// Takes over a queue's times and, from its "itemObj", what it works on. Returns the id of the building, if any.
    std::string addQueueInfo(Dictionary* queue, int key = 0);
    /// The job ends at another time now, which what it works on and the notice are to tell as well.
    void shorten(QueueInfo& queue);

    void removeQueue(int qid);
    void removeQueueByType(int type);
    void onEnterFrame(float seconds);

    // Notices of the device, one a job
    /// Plans them anew after a change of the settings.
    void ResetNoticeParam(int on, int sound);
    /// The same as the player has set it.
    void planNotices();
    void planNotice(const QueueInfo& queue);
    void pushQueueNotify(int qid, int delay, const std::string& text);

private:
    static constexpr const char* placeholder = "999";
    QueueController();
    void endByTime(QueueInfo& queue);
    void hintBuilt(const QueueInfo& queue);
    void finishBought(QueueInfo& queue);
    /// "" when the player is not told of this kind of job.
    static std::string noticeText(const QueueInfo& queue);

    std::map<std::string, std::string> m_finishedAway;
    std::map<int, QueueInfo> m_hinted;
};

inline QueueController* queues() { return QueueController::getInstance(); }

}
