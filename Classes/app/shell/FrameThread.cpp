#include "Classes/app/shell/FrameThread.h"

#include <atomic>
#include <future>
#include <thread>

#include "Classes/engine.h"

namespace game::frameThread {

namespace {
/// Longest wait for a frame: well below the time after which the device considers a blocked application as hung.
constexpr std::chrono::seconds patience{2};

std::atomic<std::thread::id> s_owner;

struct Errand {
    /// True once a frame has begun the work or the caller has given up waiting. Whichever comes first decides whether the work is done.
    std::atomic<bool> isTaken{false};
    std::promise<void> done;
};

bool isCurrent() { return s_owner.load() == std::this_thread::get_id(); }
}

void claim() { s_owner = std::this_thread::get_id(); }

void run(std::function<void()> work) {
    if (isCurrent()) return work();
    Director::getInstance()->performOnMainThread(std::move(work));
}

void runAndWait(const std::function<void()>& work) {
    const auto errand = std::make_shared<Errand>();
    const std::future<void> done = errand->done.get_future();
    run([errand, &work] {
        if (errand->isTaken.exchange(true)) return;
        work();
        errand->done.set_value();
    });
    if (done.wait_for(patience) == std::future_status::timeout && errand->isTaken.exchange(true)) done.wait();
}

}
