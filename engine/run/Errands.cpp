/*
 * Counts work under way, holds back the results of other threads, and wakes a waiting thread when
 * there is news. `admitOutcomes` records its caller as the main thread, which turns holding back
 * on; `dropKept` clears that id and turns it off. Each mutex guards one shared object.
 */
#include "engine/run/Errands.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/run/Director.h"

namespace engine::errands {

namespace {
std::atomic<int> s_underWay{0};

struct News {
    std::mutex mutex;
    std::condition_variable came;
    unsigned count = 0, heard = 0;
};

struct Kept {
    std::mutex mutex;
    std::vector<std::function<void()>> work;
    /// The main thread, whose own work is never deferred. While this is unset, nothing is deferred.
    std::thread::id mainThread;
};

// This object is never destroyed, because threads may outlive every other static object.
News& news() {
    static auto* news = new News;
    return *news;
}

Kept& kept() {
    static auto* kept = new Kept;
    return *kept;
}

std::vector<std::function<void()>> takeKept(std::thread::id mainThread) {
    const std::lock_guard lock(kept().mutex);
    kept().mainThread = mainThread;
    return std::exchange(kept().work, {});
}
}

Errand begin() {
    ++s_underWay;
    // The pointer itself is never read; the deleter does the work. Counting down before `tellNews`
    // lets the woken thread see the new count.
    return Errand(&s_underWay, [](void*) {
        --s_underWay;
        tellNews();
    });
}

bool areOver() { return s_underWay == 0; }

void admitOutcomes() {
    // `takeKept` has released the mutex before the loop starts, which is necessary because
    // `performOnMainThread` locks it again in `keep`.
    for (auto& work : takeKept(std::this_thread::get_id())) Director::getInstance()->performOnMainThread(std::move(work));
}

bool keep(std::function<void()>& work) {
    const std::lock_guard lock(kept().mutex);
    const std::thread::id mainThread = kept().mainThread;
    if (mainThread == std::thread::id() || mainThread == std::this_thread::get_id()) return false;
    kept().work.push_back(std::move(work));
    return true;
}

void dropKept() { takeKept({}); }

void tellNews() {
    {
        const std::lock_guard lock(news().mutex);
        ++news().count;
    }
    news().came.notify_all();
}

void awaitNews(int milliseconds) {
    std::unique_lock lock(news().mutex);
    // Comparing the counters also catches news from before the wait; several calls of `tellNews`
    // then end only one wait.
    news().came.wait_for(lock, std::chrono::milliseconds(milliseconds), [] { return news().count != news().heard; });
    news().heard = news().count;
}

}
