#include "Classes/app/CCThreadManager.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace game {

/// One thread with a queue; sleeps while the queue is empty.
class CCThreadManager::Worker {
public:
    Worker() : m_thread([this] { loop(); }) {}
    ~Worker() {
        {
            std::lock_guard<std::mutex> lock(m_mutex);
            m_ends = true;
        }
        m_ready.notify_one();
        m_thread.join();
    }
    void post(std::function<void()> work) {
        {
            std::lock_guard<std::mutex> lock(m_mutex);
            m_queue.push_back(std::move(work));
        }
        m_ready.notify_one();
    }

private:
    void loop() {
        std::unique_lock<std::mutex> lock(m_mutex);
        for (;;) {
            m_ready.wait(lock, [this] { return m_ends || !m_queue.empty(); });
            if (m_ends) return;
            std::function<void()> work = std::move(m_queue.front());
            m_queue.pop_front();
            lock.unlock();
            work();
            work = nullptr;
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_ready;
    std::deque<std::function<void()>> m_queue;
    bool m_ends = false;
    std::thread m_thread;   // last: it uses the others
};

CCThreadManager* CCThreadManager::getInstance() {
    // Never destroyed: its threads may know the device's Java machine, which they cannot leave while the process ends.
    static auto* instance = new CCThreadManager;
    return instance;
}

CCThreadManager::CCThreadManager() {
    for (unsigned i = 0; i <= generalWorkers; ++i) m_workers.push_back(std::make_unique<Worker>());
}

CCThreadManager::~CCThreadManager() = default;

std::function<void()> CCThreadManager::carry(Object* target, Callback::WithObject method, Object* object) {
    if (!target) return [] {};
    // Both may be nodes, which only the main thread may destroy: the last hold ends there, whoever drops it.
    struct Held {
        Ref<Object> target, object;
    };
    std::shared_ptr<Held> held(new Held{target, object}, [](Held* last) { Director::getInstance()->performOnMainThread([last] { delete last; }); });
    return [held, method] { (held->target.get()->*method)(held->object); };
}

void CCThreadManager::post(unsigned worker, std::function<void()> work) { m_workers[worker]->post(std::move(work)); }

}
