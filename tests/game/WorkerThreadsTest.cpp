/*
 * Checks how many threads background work uses and that its completion and the release of its
 * argument happen on the main thread. Work::run notes the id of its worker thread and queues
 * Work::done for the main thread, so the tests wait with eventually until the counts are reached.
 */
#include <atomic>
#include <set>
#include <thread>

#include "Classes/app/CCThreadManager.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

std::atomic<int> s_destroyed{0};

/// Object that records on which thread it is destroyed.
class Parcel : public Object {
public:
    ~Parcel() override {
        ++s_destroyed;
        endedOn = std::this_thread::get_id();
    }
    static std::thread::id endedOn;
};
std::thread::id Parcel::endedOn;

class Work : public Object {
public:
    void run(Object*) {
        {
            // Several workers insert into the same set. doneCount needs no lock, because done runs
            // on the main thread, where the tests read it.
            std::lock_guard<std::mutex> lock(mutex);
            threads.insert(std::this_thread::get_id());
        }
        CCThreadManager::getInstance()->runInMainThread(this, &Work::done);
    }
    void done(Object*) {
        EXPECT_EQ(std::this_thread::get_id(), mainThread);
        ++doneCount;
    }
    std::mutex mutex;
    std::set<std::thread::id> threads;
    std::thread::id mainThread = std::this_thread::get_id();
    int doneCount = 0;
};

using WorkerThreads = engine::Stage;

TEST_F(WorkerThreads, GeneralWorkUsesFourThreadsAndNetworkOne) {
    CCThreadManager* threads = CCThreadManager::getInstance();
    Ref<Work> general = adopt(new Work), network = adopt(new Work);
    for (int i = 0; i < 8; ++i) threads->runInNewThread(general.get(), &Work::run);
    for (int i = 0; i < 3; ++i) threads->runInNetThread(network.get(), &Work::run);
    ASSERT_TRUE(eventually([&] { return general->doneCount == 8 && network->doneCount == 3; }));
    EXPECT_EQ(general->threads.size(), 4u);
    EXPECT_EQ(network->threads.size(), 1u);
    EXPECT_EQ(general->threads.count(*network->threads.begin()), 0u);
}

TEST_F(WorkerThreads, ArgumentsAreReleasedOnTheMainThread) {
    Ref<Work> work = adopt(new Work);
    // The temporary Ref ends with this statement, so the manager's own hold decides when and where
    // the parcel is destroyed.
    CCThreadManager::getInstance()->runInNewThread(work.get(), &Work::run, adopt(new Parcel).get());
    ASSERT_TRUE(eventually([&] { return s_destroyed == 1; }));
    EXPECT_EQ(Parcel::endedOn, std::this_thread::get_id());
}

}
}
