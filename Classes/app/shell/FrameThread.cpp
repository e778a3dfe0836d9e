#include "Classes/app/shell/FrameThread.h"

#include <atomic>
#include <future>
#include <thread>

#include "Classes/engine.h"

namespace game::frameThread {

namespace {
/// The longest time for which a thread waits for a frame. The device would consider an application that blocks much longer as hung.
constexpr std::chrono::seconds patience{2};

std::atomic<std::thread::id> s_owner;

struct Errand {
    /// Becomes true when a frame begins the work, or when the waiting caller gives up. If the caller gives up first, the work is not done.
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
