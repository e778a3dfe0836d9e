/*
 * Checks which queue a lookup picks, how queue rows become keys and entries in the list, when
 * queues are freed, and which of them get a notification. Each test fills the shared `queueList`
 * by hand with times relative to one fixed clock value, then asks the controller and looks at the
 * returned id or at the list itself. The controller and the global data are singletons, so the
 * fixture discards both after every test. No server takes part; server data is imitated by rows
 * built in the test.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Shell.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

constexpr int now = 10000, none = QueueController::none;

// The destructor removes the watcher first, because the one set in the notification test holds a
// reference to a local vector that is gone by then. Purging the singletons afterwards keeps queues
// and effect values from leaking into the next test.
struct Queues : engine::Stage {
    Queues() { data->setWorldTime(now); }
    ~Queues() override {
        engine::Shell::setWatcher(nullptr);
        QueueController::purgeData();
        GlobalData::purgeData();
    }
    // Overwrites the entry if the id is already in the list. An `updateTime` in the examples is
    // the moment a job ends; `endTime` is used for the hire of the second builders.
    void add(int qid, int type, const std::string& key = "", int updateTime = 0, int endTime = 0) {
        QueueInfo& queue = data->queueList[qid];
        queue.qid = qid;
        queue.type = type;
        queue.key = key;
        queue.updateTime = updateTime;
        queue.endTime = endTime;
        queue.uuid = std::to_string(qid);
    }
    GlobalData* data = GlobalData::shared();
    QueueController* queues = QueueController::getInstance();
};

TEST_F(Queues, AreFoundByTheirCurrentState) {
    add(20000, QUEUE_BUILDING, "400000000", now + 50);
    add(21000, QUEUE_BUILDING, "", 0, now + 100);
    add(5, QUEUE_INFANTRY, "10700001", now + 1);
    add(6, QUEUE_INFANTRY, "10700101", now + 90);
    add(7, QUEUE_INFANTRY, "10700201", now + 90);
    // This time is already past, so the queue would win both the search for collectable results
    // and the one for the shortest time if it were not left out.
    add(8, QUEUE_INFANTRY, "999", now - 5);
    add(9, QUEUE_RESEARCH, "", now + 5);

    EXPECT_EQ(queues->canMakeItemByType(QUEUE_BUILDING, 1), none) << "the second builders are not hired yet";
    data->effectValues[350] = 150;
    // The hire ends at now + 100, so a job of 100 seconds just fits and one of 101 does not.
    EXPECT_EQ(queues->canMakeItemByType(QUEUE_BUILDING, 100), 21000);
    EXPECT_EQ(queues->canMakeItemByType(QUEUE_BUILDING, 101), none) << "the hire of the second builders ends too early";
    EXPECT_FALSE(queues->checkQueueisOpen(21001, QUEUE_BUILDING));
    EXPECT_EQ(queues->canMakeItemByType(QUEUE_INFANTRY, 1), none) << "a placeholder is no queue";

    EXPECT_EQ(queues->getCanRecQidByType(QUEUE_INFANTRY), 5) << "the result can be collected one second early";
    EXPECT_EQ(queues->getMinTimeQidByType(QUEUE_INFANTRY, ""), 5);
    EXPECT_EQ(queues->getMinTimeQidByType(QUEUE_INFANTRY, "10700201"), 7);
    EXPECT_EQ(queues->getMinTimeQidByType(QUEUE_INFANTRY, "1"), none);
    EXPECT_EQ(queues->getMinTimeQidByType(QUEUE_RESEARCH, ""), 9);
    EXPECT_EQ(queues->getQueueNumByType(QUEUE_INFANTRY), 3);
    EXPECT_EQ(queues->getFinishTimeByKey("400000000"), now + 50);
    EXPECT_EQ(queues->getFinishTimeByKey("400000001"), 0);
}

TEST_F(Queues, AreReadFromTheLogInState) {
    const struct {
        const char* name;
        int type, itemId;
        const char* key;
    } cases[] = {{"free", QUEUE_BUILDING, 0, ""},
                 {"builders", QUEUE_BUILDING, 1, "423000012"},
                 {"research", QUEUE_RESEARCH, 220100, "22010009"},
                 {"workshop", QUEUE_WORKSHOP, 5, ""}};
    // The builders' key joins type and position: 423000 * 1000 + 12 gives 423000012. A queue with
    // item 0 gets an empty key.
    for (const auto& each : cases) {
        const QueueInfo queue(
            rowOf({{"qid", 3}, {"type", each.type}, {"itemId", each.itemId}, {"bldType", 423000}, {"pos", 12}, {"isHelped", 0}}));
        EXPECT_EQ(queue.key, each.key) << each.name;
        EXPECT_TRUE(queue.canHelp);
    }
    add(3, QUEUE_INFANTRY, "old");
    add(4, QUEUE_INFANTRY, "old");
    add(1, QUEUE_MARCH, "on its way");
    Array* list = Array::create();
    list->addObject(rowOf({{"qid", 3}, {"type", 1}, {"itemId", 107000}}));
    // Queue 3 is overwritten, while 4 and the march stay, which leaves three.
    queues->initQueueData(rowOf({{"queue", list}}));
    EXPECT_EQ(data->queueList.size(), 3u) << "a list that comes later may contain only some of the queues";
    EXPECT_EQ(data->queueList[3].key, "10700001");
    constexpr int queuesStep = 23;
    // A state without a "queue" entry must leave the list alone; only a list that is present may
    // remove queue 4.
    CCCommonUtils::initOperation(queuesStep, Dictionary::create());
    EXPECT_EQ(data->queueList.size(), 3u);
    CCCommonUtils::initOperation(queuesStep, rowOf({{"queue", list}}));
    EXPECT_EQ(data->queueList.size(), 2u) << "only queues that the server lists remain; marches bring their own";
}

TEST_F(Queues, AreFreedWhenTheirTimeIsUpUnlessThePlayerCollects) {
    add(3, QUEUE_INFANTRY, "10700001", now);
    add(4, QUEUE_MARCH, "on its way", now);
    add(5, QUEUE_MARCH, "on its way", now + 1);
    queues->onEnterFrame(1);
    EXPECT_FALSE(data->queueList[3].isFree());
    EXPECT_TRUE(data->queueList[4].isFree());
    EXPECT_FALSE(data->queueList[5].isFree());
}

TEST_F(Queues, GiveOneNoticeForEachLongJob) {
    std::vector<int> planned;
    engine::Shell::setWatcher([&](const std::string&, const std::string& method, const std::vector<engine::ShellValue>& arguments) {
        if (method == "pushNotification") planned.push_back(std::get<std::int32_t>(arguments[0]));
    });
    add(3, QUEUE_INFANTRY, "10700001", now + 61);
    add(4, QUEUE_INFANTRY, "10700001", now + 60);
    add(5, QUEUE_HEALING, "10700006", now + 500);
    add(6, QUEUE_RESEARCH, "", now + 500);
    // Only queue 3 qualifies: 61 seconds is enough and 60 is not, and neither the healing nor the
    // research without a key is planned.
    queues->ResetNoticeParam(1, 0);
    EXPECT_THAT(planned, testing::ElementsAre(3));
    queues->ResetNoticeParam(0, 0);
    QueueInfo& training = data->queueList[3];
    training.updateTime = now;
    queues->shorten(training);
    EXPECT_EQ(planned.size(), 1u) << "the game itself shows that a speed-up has ended the job";
}

}
}
